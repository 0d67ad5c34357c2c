/*
 * Turns a terminal's answer into the result that the register works with, for a payment that was
 * taken or refused. Fields that the answer leaves out are filled from what was sent, or from the
 * active currency.
 */
import { getDeviseActive } from '../../data/money/getDeviseActive';
import type { YavinAnswer } from './YavinAnswer';
import type { YavinPaymentResult } from './YavinPaymentResult';

/**
 * Empty text becomes undefined like null does, so that `??` at the callers goes on to the next
 * choice; the number 0 stays, as '0'.
 */
const text = (value: unknown) => (value === undefined || value === null ? '' : String(value)) || undefined;

/** Cents as the terminal names them. A payment that was taken is never lost for an amount that can't be read. */
function cents(value: unknown, otherwise: number): number {
  // `Number(null)` and `Number('')` are 0, which would pass for a real amount; NaN leads to
  // `otherwise` instead.
  const amount = value === undefined || value === null || value === '' ? Number.NaN : Number(value);
  // '1250' gives 1250, and 'abc' gives `otherwise`.
  return Number.isFinite(amount) ? Math.round(amount) : otherwise;
}

export function approvedPayment(
  answer: YavinAnswer,
  sent: { readonly idempotentUuid: string; readonly amount: number; readonly timestamp: string },
): YavinPaymentResult {
  return {
    success: true,
    status: 'SUCCESS',
    transactionId: text(answer.transactionId) ?? sent.idempotentUuid,
    idempotentUuid: text(answer.idempotentUuid) ?? sent.idempotentUuid,
    amount: cents(answer.amount, sent.amount),
    timestamp: sent.timestamp,
    currency: text(answer.currencyCode) ?? getDeviseActive().code,
    scheme: text(answer.scheme),
    paymentApplication: answer.paymentApplication,
    clientCardTicket: answer.clientCardTicket,
    merchantCardTicket: answer.merchantCardTicket,
    reference: text(answer.reference),
    giftAmount: cents(answer.giftAmount, 0),
  };
}

export function refusedPayment(answer: YavinAnswer, idempotentUuid: string): YavinPaymentResult {
  const error = text(answer.error) ?? text(answer.message) ?? 'Transaction échouée';
  return { success: false, error, status: 'FAILURE', idempotentUuid };
}
