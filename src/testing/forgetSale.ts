import { paiementActions } from '../cart/paiements/paiementStore';
import { ticketStore } from '../cart/ticketStore';
import { TicketService } from '../tickets/TicketService';

/** Nothing is in the cart, no money was taken and no ticket sold: tests of one file share what the page remembers. */
export function forgetSale(): void {
  TicketService._lastTicketDateCache = null;
  ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} });
  paiementActions.resetPaiements();
  paiementActions.setAVerifier([]);
}
