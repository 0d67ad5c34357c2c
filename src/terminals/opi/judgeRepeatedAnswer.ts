import { inCents } from '../inCents';
import type { OpiCardServiceResponse } from './readMessages';

export type SentPayment = {
  readonly requestId: string;
  readonly requestType: string;
  readonly workstationId: string;
  readonly amountCents: number;
  readonly currency: string;
};

/**
 * What the terminal's last answer says of a payment whose own answer was lost. Request ids begin again at 1 now and
 * then, so an older payment may have the same: it must not pass for this one. What the terminal leaves out can't differ.
 */
export function judgeRepeatedAnswer(
  payment: SentPayment,
  repeated: OpiCardServiceResponse,
  isKnownReference: (reference: string) => boolean,
): 'answer' | 'notReceived' | 'unclear' {
  // Busy, most likely with this very payment.
  if (!repeated.originalHeader && repeated.overallResult === 'DeviceUnavailable') return 'unclear';
  // A terminal may also send the payment's own answer once more, as it was.
  const original = repeated.originalHeader ?? repeated;
  const isSame = (named: string, sent: string) => named === '' || named === sent;
  if (
    original.requestId !== payment.requestId ||
    !isSame(original.requestType, payment.requestType) ||
    !isSame(original.workstationId, payment.workstationId) ||
    (repeated.trxReferenceNumber !== '' && isKnownReference(repeated.trxReferenceNumber))
  ) {
    return 'notReceived';
  }
  if (original.overallResult !== 'Success') return 'answer';
  const isSameMoney =
    (repeated.totalAmount === '' ||
      inCents(Number.parseFloat(repeated.totalAmount)) === payment.amountCents) &&
    isSame(repeated.currency, payment.currency);
  return isSameMoney ? 'answer' : 'unclear';
}
