/*
 * Makes a single entry of a Yavin answer, with the amount that was asked as its montant; the
 * amount in the answer is only kept beside it, and no tip is added.
 */
import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import type { YavinPaymentResult } from '../../terminals/yavin/YavinPaymentResult';
import type { CardPayment } from './CardPayment';

/** The payment as a Yavin terminal or app tells it. */
export function yavinEntry(
  { mode, montant }: CardPayment,
  result: YavinPaymentResult,
  reference: string,
): PaymentEntry {
  // The entry carries no id of the payment; a missing idempotent id is replaced by the
  // transaction's.
  return {
    modePaiement: mode,
    montant,
    date: new Date(),
    receiptClient: result.clientCardTicket,
    receiptMerchant: result.merchantCardTicket,
    zaziveDorTransactionId: result.transactionId,
    zaziveDorIdempotentUuid: result.idempotentUuid || result.transactionId,
    zaziveDorReference: result.reference || reference,
    zaziveDorAmount: result.amount,
    zaziveDorTimestamp: result.timestamp,
    zaziveDorCurrency: result.currency,
    zaziveDorScheme: result.scheme,
    zaziveDorPaymentApplication: result.paymentApplication,
  };
}
