import { cartOperation } from '../../cart/operation/cartOperation';
import { retirerDuPanier } from '../../cart/operation/retirerDuPanier';
import { ticketStore } from '../../cart/ticketStore';
import { TicketService } from '../../tickets/TicketService';
import { aDesPaiements } from './aDesPaiements';

/**
 * Deletes the stored order that the cart edits, with those that it has taken over, and empties the cart. False when
 * that can't be, as with money that wasn't given back: the cart stays. Undefined while something else happens to it.
 */
export function supprimerCommande(estRembourse = false): Promise<boolean | undefined> {
  return cartOperation.run(async () => {
    const cart = ticketStore.getSnapshot();
    if (!estRembourse && aDesPaiements()) return false;
    for (const id of [...cart.absorbedTicketIds, cart.currentPendingTicketId])
      if (id && !(await TicketService.deleteTicket(id))) return false;
    retirerDuPanier(cart);
    return true;
  });
}
