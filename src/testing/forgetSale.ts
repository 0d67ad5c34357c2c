import { paiementActions } from '../payment/collected/paiementStore';
import { TicketService } from '../payment/TicketService';
import { ticketStore } from '../sale/cart/ticketStore';

/** Nothing is in the cart, no money was taken and no ticket sold: tests of one file share what the page remembers. */
export function forgetSale(): void {
  TicketService._lastTicketDateCache = null;
  ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} });
  paiementActions.resetPaiements();
}
