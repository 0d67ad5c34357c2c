import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { ticketStore } from '../../cart/ticketStore';
import { generateUUID } from '../../data/generateUUID';
import { RealmService } from '../../data/RealmService';
import { sourcesOf } from '../../tickets/copies/followCart';
import { estVente } from '../../tickets/estVente';
import { TicketService } from '../../tickets/TicketService';
import { ticketOfCart } from '../../tickets/ticketOfCart';
import type { Finalisation } from './Finalisation';
import { type TicketFinalise, toTicket } from './toTicket';

/**
 * What the cart takes along from its stored orders, just before it is stored itself: the orders as they are now, and of
 * its payments those that haven't gone elsewhere since they were recorded.
 */
function takeFromOrders({ cartId, paiements, alongside }: Finalisation, orderId: string | null) {
  const realm = RealmService.getRealm();
  const cart = ticketStore.getSnapshot();
  // A part of a bill takes its dishes off the order by itself.
  const isWholeCart = cartId !== null && cartId === cart.cartId && !alongside;
  const orderIds = [...(orderId ? [orderId] : []), ...(isWholeCart ? cart.absorbedTicketIds : [])];
  const isHere = ({ id }: PaymentEntry) => {
    const ticket = realm.find('PaiementTicket', id ?? '')?.ticket;
    return !ticket || (orderIds.includes(ticket.id) && !estVente(ticket));
  };
  return {
    sources: sourcesOf(realm, orderIds, isWholeCart ? cart.copies : {}),
    paiements: paiements.filter(isHere),
  };
}

/**
 * The first line takes the cart's id, so that `ticketOfCart` finds the ticket, also after a restart. An order that is
 * stored again is known to its cart already: the id stays free for the sale.
 */
function signLines(ticket: TicketFinalise, { cartId, currentPendingTicketId }: Finalisation): TicketFinalise {
  const [first, ...others] = ticket.lignes;
  const holder = ticketOfCart(cartId);
  if (!first || !cartId || (holder && holder.id !== ticket.id)) return ticket;
  if (ticket.termine === 0 && ticket.id === currentPendingTicketId) return ticket;
  return { ...ticket, lignes: [{ ...first, id: cartId }, ...others] };
}

/** The ticket that the cart becomes, be it its order or a new one, and the orders from which it takes dishes. */
export function ticketToStore(request: Finalisation) {
  const orderId = request.currentPendingTicketId ?? ticketOfCart(request.cartId)?.id ?? null;
  const order = TicketService.getTicketById(orderId ?? '');
  // Another register has sold the order meanwhile: that sale stays, and the kitchen isn't told twice.
  const id = orderId && !(order && estVente(order)) ? orderId : generateUUID();
  const { sources, paiements } = takeFromOrders(request, orderId);
  const tableNumber = request.tableNumber ?? order?.table;
  const ticket = signLines(toTicket({ ...request, paiements, tableNumber }, id), request);
  // Money that another register has recorded on the order meanwhile isn't the cart's to spend.
  const others = ticket.termine === 1 ? [] : sources.find(({ ticketId }) => ticketId === id)?.newPayments;
  return {
    ticket: { ...ticket, paiements: [...ticket.paiements, ...(others ?? [])] },
    sources,
    // On the kitchen's paper: a sale gets another one.
    orderNumber: order?.numero ?? null,
  };
}
