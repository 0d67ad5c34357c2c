import type { Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { createPaiement } from '../createPaiement';
import { deletePaiements } from '../emptyTicket';
import { estVente } from '../estVente';
import type { PaiementData } from '../TicketData';
import { especesDe } from '../tiroir/compterEspeces';
import { tiroir } from '../tiroir/tiroir';
import type { TicketSyncPayload } from '../toSyncPayload';
import { toPaiementsData } from '../writeSyncPayload';
import { canonicalText, joinRefunds, type OrderCopy, type Rendu } from './joinCopies';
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
 * Another register tells of payments that an order has given back. Some may stand on a sale by now; those that stand on
 * another order, from which they had been moved, are gone from there, too. Gives the tickets that have lost one.
 */
export function countRefunds(realm: ObjectStore, before: OrderCopy, order: OrderCopy): string[] {
  return Object.keys(order.refundedIn ?? {}).flatMap((id) => {
    const known = sessionsOfRefund(before, id);
    const rendu = order.refundedMoney?.[id];
    const paiement = realm.find('PaiementTicket', id);
    for (const session of sessionsOfRefund(order, id)) {
      if (known.has(session)) continue;
      // On a sale it may have been booked anew since.
      if (paiement) tiroir.rendre(realm, [paiement], session, -1, rendu && especesDe(realm, [rendu]));
      else if (rendu) tiroir.compterRendu(realm, { id, ...rendu }, session);
    }
    const ticket = paiement?.ticket;
    if (!ticket || estVente(ticket)) return [];
    deletePaiements(realm, [paiement]);
    return [ticket.id];
  });
}

/** Older registers name only one. */
function sessionsOfRefund({ refundedIn = {}, refundedMoney = {} }: OrderCopy, id: string): Set<string> {
  const named = Object.hasOwn(refundedIn, id) ? [refundedIn[id]!] : [];
  return new Set([...named, ...(refundedMoney[id]?.rendusDans ?? [])]);
}

function renduDe(paiement: PaiementData, session: string | undefined): Rendu | null {
  const { modePaiementId, typeMode, typePaiement, montant, renduCHF, devise, montantDevise } = paiement;
  const { sessionCaisseId } = paiement;
  if (typeof sessionCaisseId !== 'string') return null;
  return {
    ...{ modePaiementId, montant, sessionCaisseId },
    ...(typeMode && { typeMode }),
    rendusDans: session === undefined ? [] : [session],
    ...(typePaiement !== 'normal' && { typePaiement }),
    ...(renduCHF && { renduCHF }),
    ...(devise && { devise, montantDevise }),
  };
}

/** The order once these payments were given back, in this cash session. Of some only the id may be known. */
export function withRefunded(
  order: OrderCopy,
  paiements: readonly PaiementData[],
  session?: string,
): OrderCopy {
  if (paiements.length === 0) return order;
  const sessions = session === undefined ? {} : Object.fromEntries(paiements.map(({ id }) => [id, session]));
  const money = paiements.flatMap((paiement) => {
    const rendu = renduDe(paiement, session);
    return rendu ? [[paiement.id, rendu] as const] : [];
  });
  return {
    ...order,
    refunded: [...new Set([...order.refunded, ...paiements.map(({ id }) => id)])],
    refundedIn: { ...order.refundedIn, ...sessions },
    refundedMoney: joinRefunds(order.refundedMoney, Object.fromEntries(money)),
  };
}

/**
 * The copy of an order that the cart took over once it is stored as this ticket: what the cart had of its money and is on
 * no ticket any more was given back. `before` is the money that was stored on the order until then.
 */
export function withoutRefunded(
  realm: ObjectStore,
  order: OrderCopy,
  {
    ticketId,
    known,
    before,
  }: {
    readonly ticketId: string;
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
  const session = tiroir.sessionIci();
  const stored = before.filter(({ id }) => refunded.includes(id));
  tiroir.rendre(realm, stored, session);
  return withRefunded(
    order,
    refunded.map((id) => stored.find((paiement) => paiement.id === id) ?? { id }),
    session,
  );
}

const bookedAs = ({ montant, modePaiementId, typePaiement }: Omit<PaiementData, 'id'>) =>
  canonicalText([montant, modePaiementId, typePaiement]);

/** Of the payments that another register has on a ticket those that this one has to take over from it. */
export function paymentsToTake(
  realm: ObjectStore,
  ticketId: string,
  payload: TicketSyncPayload,
  suivi: TicketMemory,
): PaiementData[] {
  if (!Array.isArray(payload.paiements)) return [];
  // A sale may have to give up its id yet, but not its number.
  const nameOf = (id: string, numero: string | null) =>
    payload.termine === 1 ? `${numero ?? ''} ${id}` : id;
  return toPaiementsData(payload).filter((theirs) => {
    const ours = realm.find('PaiementTicket', theirs.id);
    if (!ours) return true;
    const there = ours.ticket;
    const isMoved = there !== null && there.id !== ticketId;
    // What a sale was paid with isn't drawn back to an order.
    if (isMoved && estVente(there) !== (payload.termine === 1)) return payload.termine === 1;
    const more = countIn(suivi, theirs.id) - paymentCount(realm, there?.id ?? null, theirs.id);
    if (more !== 0) return more > 0;
    return isMoved
      ? nameOf(ticketId, payload.numero) > nameOf(there.id, there.numero)
      : bookedAs(theirs) > bookedAs(ours);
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
