import { RealmService } from '../../data/RealmService';
import { createQueue } from '../../platform/createQueue';
import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';
import type { SentPayment } from './judgeRepeatedAnswer';
import type { OpiOutcome } from './parseOpiResult';

export type OpenPayment = SentPayment & {
  /** The payment's own id, or the refund of a sale. */
  readonly sale: string;
  /** Once it is known. */
  readonly answer?: OpiOutcome;
  /** The terminal was asked for another one since, and knows only its last: nothing but the cashier can tell. */
  readonly isForgotten?: boolean;
  /** The cashier has read that it needs a look. */
  readonly isTold?: boolean;
  /** The cashier has said that no card paid: that counts until the terminal tells. */
  readonly doubt?: 'denied';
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

  /** Once the cashier has said that a card paid, nothing is open any more. */
  noteFound: ({ requestId, answer }: OpenPayment) =>
    changeIfPossible((open) =>
      open.map((payment) =>
        payment.requestId === requestId && !payment.answer && !payment.isForgotten
          ? { ...payment, answer, isTold: false }
          : payment,
      ),
    ),

  deny: (sale: string) =>
    changeIfPossible((open) =>
      open.map((payment) =>
        payment.sale === sale && !payment.answer ? { ...payment, isTold: true, doubt: 'denied' } : payment,
      ),
    ),

  forget: (sale: string) => changeIfPossible((open) => others(open, sale)),
};

/** Whether its money stands on a sale or an order: the register may have ended before it could forget the payment. */
export function isStored({ sale, answer }: OpenPayment): boolean {
  const realm = RealmService.getReadable();
  const reference = answer?.trxReferenceNumber;
  return (
    Boolean(realm.find('PaiementTicket', sale)) ||
    Boolean(reference && realm.all('RecuCB').where({ paymentSolutionReference: reference }).exists())
  );
}

/** Names the refund of a stored sale as what it is. */
export const refundSale = {
  of: (ticketId: string) => `refund:${ticketId}`,
  ticketIn: (sale: string) => (sale.startsWith('refund:') ? sale.slice('refund:'.length) : null),
};
