import { cartOperation } from '../../cart/operation/cartOperation';
import { retirerDuPanier } from '../../cart/operation/retirerDuPanier';
import { ticketStore } from '../../cart/ticketStore';
import { deleteOrders } from '../../payment/moves/deleteOrders';
import { aDesPaiements } from './aDesPaiements';

/**
 * Deletes the stored order that the cart edits, with those that it has taken over, and empties the cart. False when
 * that can't be, as with money that wasn't given back: the cart stays. Undefined while something else happens to it.
 */
export function supprimerCommande(): Promise<boolean | undefined> {
  return cartOperation.run(async () => {
    const cart = ticketStore.getSnapshot();
    if (aDesPaiements()) return false;
    const ids = [...cart.absorbedTicketIds, cart.currentPendingTicketId].filter((id) => id !== null);
    if (!(await deleteOrders(ids, cart.tableNumber))) return false;
    retirerDuPanier(cart);
    return true;
  });
}
