/*
 * Hands screens the calls to a Yavin terminal, and turns the amounts of a payment into cents on
 * the way to the service. The hook holds no state: each call returns the same module-level object,
 * so it can stand in a dependency list without causing reruns.
 */
import { inCents } from '../inCents';
import { YavinLocalApiService } from './YavinLocalApiService';
import type { YavinPaymentResult } from './YavinPaymentResult';

type TransactionType = 'PAYMENT' | 'REFUND' | 'REVERSAL';

const operations = {
  /** Amounts are in the currency, not in cents. */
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
    // The tip goes in its own field and isn't added to `amount`; left out, it is 0.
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

  ping: YavinLocalApiService.ping,
  abort: YavinLocalApiService.abort,
};

/** Card payments at a Yavin terminal on the local network. */
export const useYavinLocal = () => operations;
