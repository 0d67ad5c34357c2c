/*
 * Turns a successful Yavin answer into the entries for the cart: the card payment first, then its
 * tip where there is one.
 */
import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import type { YavinPaymentResult } from '../../terminals/yavin/YavinPaymentResult';
import { amountTaken } from './amountTaken';
import type { CardPayment } from './CardPayment';
import { terminalTip } from './terminalTip';

/** The payment with its tip, as a Yavin terminal or app tells it. */
export function yavinEntries(
  payment: CardPayment,
  result: YavinPaymentResult,
  reference: string,
): readonly PaymentEntry[] {
  const { amount: cents, currency } = result;
  const { montant, isPart } = amountTaken(payment.montant, { cents, currency });
  // An empty value counts as missing here: the transaction's id stands in for the idempotent one,
  // and the reference of this try for the one not sent back.
  const entry = {
    id: payment.id,
    modePaiement: payment.mode,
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
  // No tip is recorded beside a part payment. Otherwise giftAmount is read as cents, and counts
  // only when no tip was typed at the register.
  return [entry, ...(isPart ? [] : terminalTip(payment, result.giftAmount))];
}
