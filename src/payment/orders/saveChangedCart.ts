import { buildCartSignature } from '../../sale/cart/buildCartSignature';
import { lignesEnPlus } from '../../sale/cart/lines/lignesEnPlus';
import { ticketStore } from '../../sale/cart/ticketStore';
import { paiementActions, paiementStore } from '../collected/paiementStore';
import { paiementsDuTicket } from '../collected/paiementsDuTicket';
import { readTicket } from '../readTicket';
import { TicketFinalizationService } from '../TicketFinalizationService';
import { estVente } from '../ticket/estVente';
import { isCartStored } from './isCartStored';
import { mergeLines } from './mergeLines';
import { lignesVendables } from './openOrder';

/**
 * Stores what the open cart holds beyond its order, for whatever works on the stored order next; the cart goes on
 * editing it, its lines under new ids. Gives the order's id; null when the cart belongs to none that waits.
 */
export async function saveChangedCart(): Promise<string | null> {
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
      cartBaseline: buildCartSignature(items, cart.remiseGlobale, cart.note),
    },
  });
  paiementActions.loadPaiements(paiementsDuTicket(stored));
  return id;
}
