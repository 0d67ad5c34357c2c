import { inCents } from '../inCents';
import { YavinLocalApiService } from './YavinLocalApiService';
import type { YavinPaymentResult } from './YavinPaymentResult';
import type { PaymentKey } from './yavinPayments';

type TransactionType = 'PAYMENT' | 'REFUND' | 'REVERSAL';

const operations = {
  /** Amounts are in the currency, not in cents. The key is that of `idempotentUuidFor`. */
  startPayment(
    host: string,
    amount: number,
    reference: string,
    giftAmount = 0,
    transactionType: TransactionType = 'PAYMENT',
    idempotentUuid: string | null = null,
    externalAbortSignal: AbortSignal | null = null,
    onHttpOkBeforeBody: (() => void) | null = null,
  ): Promise<YavinPaymentResult> {
    return YavinLocalApiService.startPayment({
      host,
      amount: inCents(amount),
      giftAmount: inCents(giftAmount),
      transactionType,
      reference,
      idempotentUuid,
      externalAbortSignal,
      onHttpOkBeforeBody,
    });
  },

  /** To be asked before each try: after a lost answer, the next try of the same sale has the same key. */
  idempotentUuidFor(
    sale: string,
    amount: number,
    transactionType: TransactionType = 'PAYMENT',
  ): Promise<PaymentKey> {
    return YavinLocalApiService.idempotentUuidFor({ sale, transactionType, amount: inCents(amount) });
  },

  ping: YavinLocalApiService.ping,
  abort: YavinLocalApiService.abort,
};

/** Card payments at a Yavin terminal on the local network. */
export const useYavinLocal = () => operations;
