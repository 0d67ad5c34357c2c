import { inCents } from '../inCents';
import { ZaziveDorService } from './ZaziveDorService';

const operations = {
  /** Amounts are in the currency, not in cents. */
  startPayment: (
    amount: number,
    reference: string,
    giftAmount = 0,
    transactionType: 'PAYMENT' | 'REFUND' = 'PAYMENT',
  ) =>
    ZaziveDorService.startPayment({
      amount: inCents(amount),
      giftAmount: inCents(giftAmount),
      transactionType,
      reference,
    }),
};

/** Payments in the maker's own pay, on this device. */
export const useZaziveDor = () => operations;
