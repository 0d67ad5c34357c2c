import { inCents } from '../inCents';
import type { OpiCardServiceResponse } from './readMessages';

export type SentPayment = {
  readonly requestId: string;
  readonly requestType: string;
  readonly workstationId: string;
  readonly amountCents: number;
  readonly currency: string;
};

/** The terminal is at work, most likely with the very payment that it is asked for. */
export function isBusyAnswer({ originalHeader, overallResult }: OpiCardServiceResponse): boolean {
  return !originalHeader && overallResult === 'DeviceUnavailable';
}

const isSame = (named: string, sent: string) => named === '' || named === sent;

/** Whether an answer can be the one to this payment; the money is looked at only where a card was charged. */
export function answersPayment(payment: SentPayment, answer: OpiCardServiceResponse): boolean {
  return (
    isSame(answer.requestId, payment.requestId) &&
    isSame(answer.requestType, payment.requestType) &&
    (answer.overallResult !== 'Success' || isSame(answer.currency, payment.currency))
  );
}

/**
 * What the terminal's last answer says of a payment whose own answer was lost. Request ids begin again at 1 now and
 * then, so an older payment may have the same: it must not pass for this one. What the terminal leaves out can't differ.
 */
export function judgeRepeatedAnswer(
  payment: SentPayment,
  repeated: OpiCardServiceResponse,
  isKnownReference: (reference: string) => boolean,
): 'answer' | 'notReceived' | 'unclear' {
  if (isBusyAnswer(repeated)) return 'unclear';
  // A terminal may also send the payment's own answer once more, as it was.
  const original = repeated.originalHeader ?? repeated;
  if (
    original.requestId !== payment.requestId ||
    !isSame(original.requestType, payment.requestType) ||
    !isSame(original.workstationId, payment.workstationId) ||
    (repeated.trxReferenceNumber !== '' && isKnownReference(repeated.trxReferenceNumber))
  ) {
    return 'notReceived';
  }
  if (original.overallResult !== 'Success') return 'answer';
  if (!isSame(repeated.currency, payment.currency)) return 'unclear';
  const cents = inCents(Number.parseFloat(repeated.totalAmount || '0')) || payment.amountCents;
  // A card may pay a part. Where no reference tells the transaction from an older one, the amount has to.
  const isPart = cents < payment.amountCents && repeated.trxReferenceNumber !== '';
  return cents === payment.amountCents || isPart ? 'answer' : 'unclear';
}
