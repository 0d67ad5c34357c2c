import type { Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { createPaiement } from '../createPaiement';
import { estVente } from '../estVente';
import type { PaiementData } from '../TicketData';
import type { TicketSyncPayload } from '../toSyncPayload';
import { toPaiementData } from '../writeSyncPayload';
import { type OrderCopy, textOf } from './joinCopies';
import { readMemory, type TicketMemory, writeMemory } from './memory';

const countIn = ({ payments = {} }: TicketMemory, id: string): number =>
  Object.hasOwn(payments, id) ? payments[id]! : 0;

/** How often a payment was booked anew or moved: what is told of it more often counts. */
export const paymentCount = (realm: ObjectStore, ticketId: string | null, id: string): number =>
  countIn(readMemory(realm, ticketId ?? ''), id);

export function countPayments(
  realm: ObjectStore,
  ticketId: string,
  counts: readonly (readonly [id: string, count: number])[],
): void {
  if (counts.length === 0) return;
  const memory = readMemory(realm, ticketId);
  const payments = Object.fromEntries([...Object.entries(memory.payments ?? {}), ...counts]);
  writeMemory(realm, ticketId, { ...memory, payments });
}

/**
 * The copy of an order that the cart took over once it is stored as this ticket: what the cart had of its money and is on
 * no ticket any more was given back.
 */
export function withoutRefunded(
  realm: ObjectStore,
  order: OrderCopy,
  { ticketId, known }: { readonly ticketId: string; readonly known: readonly string[] },
  ticket: Ticket,
): OrderCopy {
  const kept = new Set(ticket.paiements.map(({ id }) => id));
  const refunded = known.filter((id) => {
    const paiement = realm.find('PaiementTicket', id);
    const isElsewhere = paiement && (paiement.ticketId !== ticketId || estVente(paiement.ticket ?? ticket));
    if (kept.has(id) || isElsewhere) return false;
    if (paiement) {
      realm.delete(paiement.recusCB);
      realm.delete(paiement);
    }
    return true;
  });
  return refunded.length > 0 ? { ...order, refunded: [...new Set([...order.refunded, ...refunded])] } : order;
}

const bookedAs = ({ montant, modePaiementId, typePaiement }: Omit<PaiementData, 'id'>) =>
  textOf([montant, modePaiementId, typePaiement]);

/** Of the payments that another register has on a ticket those that this one has to take over from it. */
export function paymentsToTake(
  realm: ObjectStore,
  ticketId: string,
  { paiements, termine }: TicketSyncPayload,
  suivi: TicketMemory,
): PaiementData[] {
  if (!Array.isArray(paiements)) return [];
  return paiements.map(toPaiementData).filter((theirs) => {
    const ours = realm.find('PaiementTicket', theirs.id);
    if (!ours) return true;
    const there = ours.ticket;
    const isMoved = there !== null && there.id !== ticketId;
    // What a sale was paid with isn't drawn back to an order.
    if (isMoved && estVente(there) !== (termine === 1)) return termine === 1;
    const more = countIn(suivi, theirs.id) - paymentCount(realm, there?.id ?? null, theirs.id);
    if (more !== 0) return more > 0;
    return isMoved ? ticketId > there.id : bookedAs(theirs) > bookedAs(ours);
  });
}

/** These payments stand on this ticket from now on, wherever they were. Gives the tickets that have lost one. */
export function takePayments(
  realm: ObjectStore,
  ticket: Ticket,
  paiements: readonly PaiementData[],
  suivi: TicketMemory,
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
