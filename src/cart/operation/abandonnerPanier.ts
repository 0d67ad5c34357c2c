import { paiementActions } from '../paiements/paiementStore';
import { ticketActions } from '../ticketActions';

/** Empties the cart and leaves its table. An order that it was opened from stays stored as it is. */
export function abandonnerPanier(): void {
  ticketActions.clearCart();
  paiementActions.resetPaiements();
  ticketActions.setTable(null);
  ticketActions.setCurrentPendingTicketId(null);
}
