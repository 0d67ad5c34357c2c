/*
 * Joins another register's copy of an order with the stored one, writes the result to its ticket
 * and takes over payments and passages. Tickets that lose payments by this are shown again, since
 * they may have nothing left to stand for.
 */
import type { ObjectStore } from '../../data/store/ObjectStore';
import { estVente } from '../estVente';
import { ticketEvents } from '../ticketEvents';
import { estRendu } from '../tiroir/passages';
import type { TicketSyncPayload } from '../toSyncPayload';
import { followMoved } from './followMoved';
import type { OrderCopy } from './joinCopies';
import { joinCalls } from './knownCourses';
import { orderIdOf, readOrder, type Suivi } from './notes';
import { paymentsToTake, takePassages, takePayments } from './payments';
import { keepOrder, showOrder, storedOrder } from './storedOrders';
import { ticketIdOf } from './ticketIdOf';

/** An order that has lost its last payment to another ticket may be over. */
export function showAgain(realm: ObjectStore, ticketIds: readonly string[]): void {
  for (const id of new Set(ticketIds)) {
    const ticket = realm.find('Ticket', id);
    const orderId = orderIdOf(realm, id);
    if (ticket && !estVente(ticket)) showOrder(realm, orderId, readOrder(realm, orderId));
  }
}

/** Joins what another register has of an order, open or over, with what is stored here. Gives what both know. */
export function receiveOrder(
  realm: ObjectStore,
  orderId: string,
  theirs: OrderCopy,
  suivi: Suivi,
  payload?: TicketSyncPayload,
): OrderCopy {
  // Must come before keepOrder: it also picks up what was changed on the ticket itself.
  const before = storedOrder(realm, orderId);
  const order = joinCalls(before, theirs);
  const losing = takePassages(realm, suivi);
  const id = ticketIdOf(realm, orderId);
  const paiements = payload
    ? paymentsToTake(realm, id, payload, suivi).filter(
        ({ id: paiement }) => !order.refunded.includes(paiement) && !estRendu(realm, paiement),
      )
    : [];
  // The payments aren't stored yet. Without this flag, an order with no dishes left would lose its
  // ticket before takePayments could fill it.
  const ticket = keepOrder(realm, orderId, order, paiements.length > 0);
  showAgain(realm, [...losing, ...(ticket ? takePayments(realm, ticket, paiements, suivi) : [])]);
  followMoved(realm, orderId);
  ticketEvents.emit('joined', { orderId });
  // There is no ticket if neither dishes nor payments are left, and the steps above may have
  // deleted it.
  if (!ticket?.isValid) return order;
  // The date only moves forward, so a late copy can't set it back. Without a payload it is 1970,
  // which changes nothing.
  const changed = new Date(payload?.dateModification ?? 0);
  if (changed > (ticket.dateModification ?? ticket.dateCreation)) ticket.dateModification = changed;
  return order;
}
