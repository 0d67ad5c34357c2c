import type { RemiseGlobale } from '../../cart/CartTotals';
import { tauxDeLArticle } from '../../cart/lines/tauxDeLArticle';
import { normaliserNote } from '../../cart/normaliserNote';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import type { OrderType } from '../../cart/TicketState';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { isOn } from '../../data/settings/isOn';
import { readSetting } from '../../data/settings/readSetting';
import { copyForCart } from '../copies/cartCopies';
import { paiementsDuTicket } from '../paiementsDuTicket';
import type { TicketLu } from '../readTicket';
import { ligneEnPanier } from './ligneEnPanier';
import { fusionnerCommentaires, mergeLines } from './mergeOrders';
import { remiseGlobaleDuTicket } from './remiseGlobaleDuTicket';

/** Lines whose article was deleted from the catalogue can't be sold again. */
export const lignesVendables = ({ lignes }: TicketLu) =>
  lignes.filter(({ article }) => article).map(ligneEnPanier);

/** The cart takes the table first: one that is empty would drop its note and discount with the old table. */
function takeOrder({ id, table }: TicketLu): void {
  if (table) ticketStore.dispatch({ type: 'SET_TABLE', payload: { tableNumber: table } });
  ticketStore.dispatch({ type: 'SET_CURRENT_PENDING_TICKET_ID', payload: { ticketId: id } });
}

const copyOf = (id: string) => copyForCart(RealmService.getReadable(), id);

const usualType = (): OrderType => (readSetting('default_order_type') === 'takeAway' ? 'takeAway' : 'dineIn');

/** The cart holds what this ticket does; what it held before is gone. */
export function loadLines(
  ticket: TicketLu,
  remiseGlobale: RemiseGlobale | null,
  orderType = orderTypeOf(ticket, usualType()),
): void {
  const { commentaire: note, niveauCourant } = ticket;
  // Its lines keep the VAT that they were sold with.
  ticketStore.dispatch({ type: 'SET_ORDER_TYPE', payload: { orderType } });
  ticketStore.dispatch({
    type: 'LOAD_TICKET_ITEMS',
    payload: {
      items: lignesVendables(ticket),
      copies: copyOf(ticket.id),
      remiseGlobale,
      note,
      niveauCourant,
      setBaseline: true,
    },
  });
}

/** The cart becomes this order. */
export function openInCart(
  ticket: TicketLu,
  remiseGlobale: RemiseGlobale | null,
  orderType?: OrderType,
): void {
  takeOrder(ticket);
  loadLines(ticket, remiseGlobale, orderType);
}

/** The payments that were recorded on the order become those collected, against what the cart costs. */
export function openPayments(ticket: TicketLu): void {
  paiementActions.setMontantTotal(ticketStore.getSnapshot().total);
  if (ticket.paiements.length > 0) paiementActions.loadPaiements(paiementsDuTicket(ticket));
  else paiementActions.resetPaiements();
}

/**
 * The cart and a stored order become one, which is that order: its table, its discount if it has one, the notes and
 * the payments of both. It counts as changed. The order that the cart came from ends when the cart is stored.
 */
export function mergeIntoCart(ticket: TicketLu): void {
  const cart = ticketStore.getSnapshot();
  const { paiements } = paiementStore.getSnapshot();
  const former = cart.currentPendingTicketId;
  takeOrder(ticket);
  ticketStore.dispatch({
    type: 'LOAD_TICKET_ITEMS',
    payload: {
      items: mergeLines(cart.items, lignesVendables(ticket)),
      remiseGlobale: remiseGlobaleDuTicket(ticket) ?? cart.remiseGlobale,
      note: normaliserNote(fusionnerCommentaires(ticket.commentaire, cart.note)),
      niveauCourant: Math.max(ticket.niveauCourant ?? 0, cart.niveauCourant),
      absorbedTicketIds: [...cart.absorbedTicketIds, ...(former ? [former] : [])],
      copies: { ...cart.copies, ...copyOf(ticket.id) },
    },
  });
  const orderType = orderTypeOf(ticket, cart.orderType);
  if (orderType !== cart.orderType) ticketActions.setOrderType(orderType);
  paiementActions.setMontantTotal(ticketStore.getSnapshot().total);
  paiementActions.followPaiements({ stored: paiementsDuTicket(ticket), taken: paiements });
}

const TYPES: readonly OrderType[] = ['dineIn', 'takeAway'];

/** The types that the VAT of the lines tells of; wine has one rate, wherever it is drunk. */
function ratedFor({ lignes }: TicketLu): Set<OrderType> {
  const { forceProfileOnTicket } = ticketStore.getSnapshot();
  const types = lignes.map(({ article, tauxTVA }) =>
    TYPES.filter((type) => article && tauxDeLArticle(article, type, forceProfileOnTicket) === tauxTVA),
  );
  return new Set(types.filter(({ length }) => length === 1).flat());
}

/** Whether a stored order is eaten here, which isn't stored with it. Without a sign it is as `usual`, or as tables are. */
function orderTypeOf(ticket: TicketLu, usual: OrderType): OrderType {
  if (!isOn('takeaway_mode_enabled')) return 'dineIn';
  const [type, ...others] = ratedFor(ticket);
  if (type && others.length === 0) return type;
  return ticket.table && isOn('auto_select_dine_in_on_table') ? 'dineIn' : usual;
}
