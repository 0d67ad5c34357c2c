import { paiementStore } from '../../cart/paiements/paiementStore';
import { RealmService } from '../../data/RealmService';
import { createQueue } from '../../platform/createQueue';
import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';
import type { SentPayment } from './judgeRepeatedAnswer';
import type { OpiOutcome } from './parseOpiResult';

export type OpenPayment = SentPayment & {
  /** The payment's own id, or the refund of a sale. */
  readonly sale: string;
  /** The cart or order that it was for. */
  readonly cart?: string | null;
  /** Only a part of the bill was to be paid. */
  readonly isPart?: boolean;
  /** In milliseconds. */
  readonly sentAt?: number;
  /** Once it is known. */
  readonly answer?: OpiOutcome;
  /** The terminal was asked for another one since, and knows only its last: nothing but the cashier can tell. */
  readonly isForgotten?: boolean;
  /** The cashier has read that it needs a look. */
  readonly isTold?: boolean;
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
    // Each cart looks here.
    if (JSON.stringify(after) === JSON.stringify(before)) return;
    if (after.length === 0 && before.length > 0) await platform.keyValue.remove(STORE);
    else if (after.length > 0) await platform.keyValue.set(STORE, JSON.stringify(after.slice(-MOST)));
  });

/** Once the terminal has answered, the payment goes on whatever the disk says. */
const changeIfPossible = (work: Parameters<typeof change>[0]) =>
  change(work).catch((error) => console.error('Nexi: paiement en cours non noté:', error));

export const hasPaid = ({ overallResult }: OpiOutcome): boolean => overallResult === 'Success';

const others = (open: readonly OpenPayment[], sale: string) => open.filter((other) => other.sale !== sale);

/**
 * Remembers over a power cut what cards were asked for, so that none pays its sale twice. A payment stays until it is
 * known that the card wasn't charged, or until the money is stored with its sale.
 */
export const nexiPayments = {
  read: () => inTurn(read),

  find: async (sale: string) => (await inTurn(read)).find((open) => open.sale === sale) ?? null,

  /** The terminal isn't asked when this fails. It forgets its former payment then, and so does this. */
  begin: (payment: OpenPayment) =>
    change((open) => [
      ...others(open, payment.sale).map((other) => (other.answer ? other : { ...other, isForgotten: true })),
      payment,
    ]),

  note: (payment: OpenPayment) => changeIfPossible((open) => [...others(open, payment.sale), payment]),

  /** The register may have forgotten it meanwhile. */
  noteFound: ({ requestId, answer }: OpenPayment) =>
    changeIfPossible((open) =>
      open.map((payment) =>
        payment.requestId === requestId && !payment.answer && !payment.isForgotten
          ? { ...payment, answer, isTold: false }
          : payment,
      ),
    ),

  /** Its cart is saved. Where only the operator has said whether a card paid, the terminal may still tell otherwise. */
  end: (sale: string, wasMade: boolean) =>
    changeIfPossible((open) =>
      open
        .filter(
          (payment) =>
            payment.sale !== sale ||
            (payment.answer ? hasPaid(payment.answer) !== wasMade : !payment.isForgotten),
        )
        // With a cart, or null, it isn't one of an earlier version that nobody has been asked about.
        .map((payment) => (payment.sale === sale ? { cart: null, ...payment } : payment)),
    ),

  /** A cart that is stored goes by another name for good. */
  followCarts: (orderOf: (cart: string) => string | undefined) =>
    changeIfPossible((open) =>
      open.map((payment) => ({ ...payment, cart: (payment.cart && orderOf(payment.cart)) ?? payment.cart })),
    ),

  forget: (sale: string) => changeIfPossible((open) => others(open, sale)),
};

/** Whether a sale or an order has this transaction. */
export const isStored = (reference: string | undefined): boolean =>
  Boolean(reference) &&
  RealmService.getReadable().all('RecuCB').where({ paymentSolutionReference: reference }).exists();

/** Whether its money stands in the cart, or on a sale or an order. */
export const isBooked = ({ sale, answer }: OpenPayment): boolean =>
  paiementStore.getSnapshot().paiements.some(({ id }) => id === sale) ||
  RealmService.getReadable().find('PaiementTicket', sale) !== null ||
  isStored(answer?.trxReferenceNumber);

/** Whether the terminal has told otherwise than its sale counts: the operator had to say so without knowing. */
export const isContradicted = (payment: OpenPayment): boolean =>
  payment.answer !== undefined && hasPaid(payment.answer) !== isBooked(payment);

/** What the card paid; below zero what it got back. */
export const amountOf = ({ requestType, amountCents }: OpenPayment): number =>
  (requestType === 'CardPayment' ? amountCents : -amountCents) / 100;

/** Names the refund of a stored sale as what it is. */
export const refundSale = {
  of: (ticketId: string) => `refund:${ticketId}`,
  ticketIn: (sale: string) => (sale.startsWith('refund:') ? sale.slice('refund:'.length) : null),
};
