import { createQueue } from '../../platform/createQueue';
import { Emitter } from '../../platform/Emitter';
import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';
import { carriedName } from '../carriedName';
import { isTryOf } from '../isTryOf';
import type { SentPayment } from './judgeRepeatedAnswer';
import type { OpiOutcome } from './parseOpiResult';

export type OpenPayment = SentPayment & {
  /** Stays the same from one try to the next, and differs from that of every other sale. */
  readonly sale: string;
  /** Once it is known. */
  readonly answer?: OpiOutcome;
  /** The terminal was asked for another one since, and knows only its last: nothing but the cashier can tell. */
  readonly isForgotten?: boolean;
  /** The cashier has read that it needs a look. */
  readonly isTold?: boolean;
  /** The cashier is asked whether a card paid, or has denied it: that counts until the terminal tells. */
  readonly doubt?: 'asked' | 'denied';
};

const STORE = 'nexi_open_payment';
/** Sales that were given up leave theirs behind. */
const MOST = 20;

const inTurn = createQueue();

/** Earlier versions remembered one alone. */
async function read(): Promise<readonly OpenPayment[]> {
  return [(await storedJson<OpenPayment | OpenPayment[] | null>(STORE, null)) ?? []].flat();
}

const change = (work: (open: readonly OpenPayment[]) => readonly OpenPayment[]) =>
  inTurn(async () => {
    const before = await read();
    const after = work(before);
    if (after.length === 0 && before.length > 0) await platform.keyValue.remove(STORE);
    else if (after.length > 0) await platform.keyValue.set(STORE, JSON.stringify(after.slice(-MOST)));
  });

/** Once the terminal has answered, the payment goes on whatever the disk says. */
const changeIfPossible = (work: Parameters<typeof change>[0]) =>
  change(work).catch((error) => console.error('Nexi: paiement en cours non noté:', error));

const others = (open: readonly OpenPayment[], sale: string) =>
  open.filter((other) => !isTryOf(sale, other.sale));

/**
 * Remembers over a power cut what cards were asked for, so that none pays its sale twice. A payment stays until it is
 * known that the card wasn't charged, or until the money is stored with its sale.
 */
export const nexiPayments = {
  read: () => inTurn(read),

  /** The terminal isn't asked when this fails. It forgets its former payment then, and so does this. */
  begin: (payment: OpenPayment) =>
    change((open) => [
      ...others(open, payment.sale).map((other) => (other.answer ? other : { ...other, isForgotten: true })),
      payment,
    ]),

  note: (payment: OpenPayment) => changeIfPossible((open) => [...others(open, payment.sale), payment]),

  /** Its sale may have another name by now. And once the cashier has said that a card paid, nothing is open any more. */
  noteFound: ({ requestId, answer }: OpenPayment) =>
    changeIfPossible((open) =>
      open.map((payment) =>
        payment.requestId === requestId && !payment.answer && !payment.isForgotten
          ? { ...payment, answer, isTold: false }
          : payment,
      ),
    ),

  /** See `carriedName`. */
  carry: (names: readonly string[], orderId: string) =>
    changeIfPossible((open) =>
      open.map((payment) => ({ ...payment, sale: carriedName(payment.sale, names, orderId) })),
    ),

  beginDoubt: (asked: OpenPayment) =>
    changeIfPossible((open) =>
      open.map((payment) =>
        payment.sale === asked.sale ? { ...payment, isTold: true, doubt: 'asked' } : payment,
      ),
    ),

  endDoubt: (wasMade: boolean) =>
    changeIfPossible((open) =>
      open.flatMap((payment) => {
        if (payment.doubt !== 'asked') return payment;
        return wasMade ? [] : { ...payment, doubt: 'denied' };
      }),
    ),

  forget: (sale: string) => changeIfPossible((open) => others(open, sale)),
};

/** Tells that the outcome of an open payment was found out later. */
export const openPaymentEvents = new Emitter<Record<'found', void>>();

/** Names the refund of a stored sale as what it is. */
export const refundSale = {
  of: (ticketId: string) => `refund:${ticketId}`,
  ticketIn: (sale: string) => (sale.startsWith('refund:') ? sale.slice('refund:'.length) : null),
};
