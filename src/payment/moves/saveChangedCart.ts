import { buildCartSignature } from '../../cart/buildCartSignature';
import { lignesEnPlus } from '../../cart/lines/lignesEnPlus';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { copyForCart } from '../../tickets/copies/cartCopies';
import { estVente } from '../../tickets/estVente';
import { isCartStored } from '../../tickets/orders/isCartStored';
import { mergeLines } from '../../tickets/orders/mergeOrders';
import { lignesVendables } from '../../tickets/orders/openOrder';
import { paiementsDuTicket } from '../../tickets/paiementsDuTicket';
import { readTicket } from '../../tickets/readTicket';
import { TicketFinalizationService } from '../TicketFinalizationService';
import { followOrders } from './followOrders';

/**
 * Stores what the open cart holds beyond its order, for whatever works on the stored order next; the cart goes on
 * editing it, its lines under new ids. Gives the order's id; null when the cart belongs to none that waits.
 */
export async function saveChangedCart(): Promise<string | null> {
  await followOrders();
  const cart = ticketStore.getSnapshot();
  const id = cart.currentPendingTicketId;
  const order = readTicket(id ?? '');
  if (!id || !order || estVente(order)) return null;
  if (isCartStored(order)) return id;

  const { paiements } = paiementStore.getSnapshot();
  await TicketFinalizationService.finalizeTicket({ ...cart, paiements, caisseId: 0 });
  const stored = readTicket(id)!;
  const now = ticketStore.getSnapshot();
  const items = lignesVendables(stored);
  ticketStore.dispatch({
    type: 'LOAD_TICKET',
    payload: {
      ...now,
      items: mergeLines(items, lignesEnPlus(now.items, cart.items)),
      absorbedTicketIds: [],
      copies: copyForCart(RealmService.getReadable(), id),
      cartBaseline: buildCartSignature(items, cart.remiseGlobale, cart.note),
    },
  });
  paiementActions.loadPaiements(paiementsDuTicket(stored));
  return id;
}
