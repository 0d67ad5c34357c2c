import { paiementActions } from '../../cart/paiements/paiementStore';
import type { TicketState } from '../../cart/TicketState';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { platform } from '../../platform/platform';
import { estVente } from '../../tickets/estVente';
import { paiementsDuTicket } from '../../tickets/paiementsDuTicket';
import { readTicket } from '../../tickets/readTicket';
import { ticketOfCart } from '../../tickets/ticketOfCart';

/** Money that was recorded on the cart's orders comes back with it; the next save would delete it otherwise. */
function loadPaiements(): void {
  const { currentPendingTicketId, absorbedTicketIds, total } = ticketStore.getSnapshot();
  const paiements = [currentPendingTicketId, ...absorbedTicketIds].flatMap((id) => {
    const ticket = readTicket(id ?? '');
    return ticket && !estVente(ticket) ? paiementsDuTicket(ticket) : [];
  });
  if (paiements.length === 0) return;
  paiementActions.setMontantTotal(total);
  paiementActions.loadPaiements(paiements);
}

/** Takes back the cart that was open when the register last ended. */
export async function loadSavedCart(): Promise<void> {
  try {
    const text = await platform.keyValue.get('currentTicket');
    // Its totals are rounded to what can be paid in the register's currency.
    await RealmService.whenReady();
    if (!text) return;
    const cart: Partial<TicketState> = JSON.parse(text);
    const ticket = ticketOfCart(cart.cartId);
    // The register ended after the sale was stored and before its cart was emptied.
    if (ticket && estVente(ticket)) {
      ticketStore.dispatch({ type: 'LOAD_TICKET', payload: { orderType: cart.orderType } });
      return;
    }
    const currentPendingTicketId = ticket?.id ?? cart.currentPendingTicketId ?? null;
    // The id is spent once an order carries it: what is sold of this cart later must be told from the order.
    const cartId = ticket ? null : cart.cartId;
    ticketStore.dispatch({ type: 'LOAD_TICKET', payload: { ...cart, cartId, currentPendingTicketId } });
    loadPaiements();
  } catch (error) {
    console.error('Erreur lors du chargement du ticket:', error);
  }
}
