import { abandonnerPanier } from '../../cart/operation/abandonnerPanier';
import { retirerDuPanier } from '../../cart/operation/retirerDuPanier';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { storeGivenBack } from '../../payment/moves/storeGivenBack';
import { storeMoneyOnOrder } from '../../payment/moves/storeMoneyOnOrder';
import { TicketFinalizationService } from '../../payment/TicketFinalizationService';
import { beyondOrders } from '../../tickets/orders/beyondOrders';
import { mettreEnAttentePanierOrphelin, type SortDuPanier } from './mettreEnAttentePanierOrphelin';

/** Only what the stored order doesn't hold stays in the cart: the order will be paid where the table is now. */
function keepWhatIsNew(): SortDuPanier {
  const { items } = beyondOrders(ticketStore.getSnapshot(), []);
  abandonnerPanier();
  if (items.length > 0) ticketStore.dispatch({ type: 'LOAD_TICKET_ITEMS', payload: { items } });
  paiementActions.setMontantTotal(ticketStore.getSnapshot().total);
  return items.length > 0 ? 'conserve' : 'vide';
}

/** Takes the cart off a table that another register has won, and tells what became of its order. */
export async function quitterTablePerdue(tableNumber: string): Promise<SortDuPanier> {
  const panier = ticketStore.getSnapshot();
  const { paiements } = paiementStore.getSnapshot();
  const { finalizeTicket } = TicketFinalizationService;
  const sort = await mettreEnAttentePanierOrphelin({ tableNumber, panier, paiements, finalizeTicket });
  // Also of an order that left nothing in the cart, as its articles were deleted.
  if (panier.currentPendingTicketId) {
    // The guest's money belongs to the order; in the cart it would pay for the next guest.
    await storeMoneyOnOrder();
    await storeGivenBack();
    return keepWhatIsNew();
  }
  if (sort === 'enAttente') retirerDuPanier(panier);
  else ticketActions.setTable(null);
  return sort;
}
