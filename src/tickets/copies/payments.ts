import type { Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { createPaiement } from '../createPaiement';
import { deletePaiements } from '../emptyTicket';
import { estVente } from '../estVente';
import type { PaiementData } from '../TicketData';
import { tiroir } from '../tiroir/tiroir';
import type { TicketSyncPayload } from '../toSyncPayload';
import { toPaiementsData } from '../writeSyncPayload';
import { canonicalText, type OrderCopy } from './joinCopies';
import { type Notes, readNotes, type Suivi, writeNotes } from './notes';

const countIn = ({ payments = {} }: Notes, id: string): number =>
  Object.hasOwn(payments, id) ? payments[id]! : 0;

/** How often a payment was booked anew or moved: what is told of it more often counts. */
export const paymentCount = (realm: ObjectStore, ticketId: string | null, id: string): number =>
  countIn(readNotes(realm, ticketId ?? ''), id);

export function countPayments(
  realm: ObjectStore,
  ticketId: string,
  counts: readonly (readonly [id: string, count: number])[],
): void {
  if (counts.length === 0) return;
  const notes = readNotes(realm, ticketId);
  const payments = Object.fromEntries([...Object.entries(notes.payments ?? {}), ...counts]);
  writeNotes(realm, ticketId, { ...notes, payments });
}

/** These payments of a ticket were booked anew here. */
export const countAnew = (realm: ObjectStore, ticketId: string, ids: readonly string[]): void =>
  countPayments(
    realm,
    ticketId,
    ids.map((id) => [id, paymentCount(realm, ticketId, id) + 1]),
  );

/**
 * Another register tells of the cash that an order or its sales have moved. A payment that was given back may still stand
 * on another order here, from which it had been moved: it is gone from there, too. Gives the tickets that have lost one.
 */
export function takePassages(realm: ObjectStore, { passages = [] }: Suivi): string[] {
  return passages.flatMap((passage) => {
    const paiement = realm.find('PaiementTicket', passage.id);
    const ticket = paiement?.ticket;
    const isOfOrder = ticket && !estVente(ticket);
    if (isOfOrder) deletePaiements(realm, [paiement]);
    tiroir.noter(realm, passage);
    return isOfOrder ? [ticket.id] : [];
  });
}

/** The order once these payments were given back, here and now. */
export function giveBack(
  realm: ObjectStore,
  orderId: string,
  order: OrderCopy,
  paiements: readonly PaiementData[],
): OrderCopy {
  tiroir.retenir(realm, paiements, orderId);
  tiroir.rendre(realm, orderId, paiements);
  return withRefunded(order, paiements);
}

/** Of some only the id may be known. */
export const withRefunded = (
  order: OrderCopy,
  paiements: readonly Pick<PaiementData, 'id'>[],
): OrderCopy => ({
  ...order,
  refunded: [...new Set([...order.refunded, ...paiements.map(({ id }) => id)])],
});

/**
 * The copy of an order that the cart took over once it is stored as this ticket: what the cart had of its money and is on
 * no ticket any more was given back. `before` is the money that was stored on the order until then.
 */
export function withoutRefunded(
  realm: ObjectStore,
  order: OrderCopy,
  {
    ticketId,
    orderId,
    known,
    before,
  }: {
    readonly ticketId: string;
    readonly orderId: string;
    readonly known: readonly string[];
    readonly before: readonly PaiementData[];
  },
  ticket: Ticket,
): OrderCopy {
  const kept = new Set(ticket.paiements.map(({ id }) => id));
  const refunded = known.filter((id) => {
    const paiement = realm.find('PaiementTicket', id);
    const isElsewhere = paiement && (paiement.ticketId !== ticketId || estVente(paiement.ticket ?? ticket));
    if (kept.has(id) || isElsewhere) return false;
    if (paiement) deletePaiements(realm, [paiement]);
    return true;
  });
  const stored = before.filter(({ id }) => refunded.includes(id));
  return giveBack(
    realm,
    orderId,
    withRefunded(
      order,
      refunded.map((id) => ({ id })),
    ),
    stored,
  );
}

const bookedAs = (
  { montant, modePaiementId, typePaiement }: Omit<PaiementData, 'id'>,
  session: string | null | undefined,
) => canonicalText([montant, modePaiementId, typePaiement, session]);

/** Of the payments that another register has on a ticket those that this one has to take over from it. */
export function paymentsToTake(
  realm: ObjectStore,
  ticketId: string,
  payload: TicketSyncPayload,
  suivi: Notes,
): PaiementData[] {
  if (!Array.isArray(payload.paiements)) return [];
  // A sale may have to give up its id yet, but not its number.
  const nameOf = (id: string, numero: string | null) =>
    payload.termine === 1 ? `${numero ?? ''} ${id}` : id;
  return toPaiementsData(realm, payload).filter((theirs) => {
    const ours = realm.find('PaiementTicket', theirs.id);
    if (!ours) return true;
    const there = ours.ticket;
    const isMoved = there !== null && there.id !== ticketId;
    // What a sale was paid with isn't drawn back to an order.
    if (isMoved && estVente(there) !== (payload.termine === 1)) return payload.termine === 1;
    const session = theirs.sessionCaisseId;
    const more = countIn(suivi, theirs.id) - paymentCount(realm, there?.id ?? null, theirs.id);
    if (more !== 0) return more > 0;
    return isMoved
      ? nameOf(ticketId, payload.numero) > nameOf(there.id, there.numero)
      : bookedAs(theirs, session) > bookedAs(ours, ours.sessionCaisseId ?? session);
  });
}

/** These payments stand on this ticket from now on, wherever they were. Gives the tickets that have lost one. */
export function takePayments(
  realm: ObjectStore,
  ticket: Ticket,
  paiements: readonly PaiementData[],
  suivi: Notes,
): string[] {
  if (paiements.length === 0) return [];
  const now = new Date();
  const before = paiements.map(({ id }) => realm.find('PaiementTicket', id)?.ticketId);
  const taken = paiements.map((paiement) => createPaiement(realm, ticket, paiement, now));
  ticket.paiements = [...ticket.paiements, ...taken];
  const counts = paiements.flatMap(({ id }) =>
    countIn(suivi, id) ? [[id, countIn(suivi, id)] as const] : [],
  );
  countPayments(realm, ticket.id, counts);
  return before.filter((id): id is string => Boolean(id) && id !== ticket.id);
}
