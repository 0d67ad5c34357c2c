import { cartOperation } from '../../cart/operation/cartOperation';
import { retirerDuPanier } from '../../cart/operation/retirerDuPanier';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { watchTakenBack } from '../../printing/slips/watchTakenBack';
import { orderOfTicket } from '../../tickets/copies/storedOrders';
import { estVente } from '../../tickets/estVente';
import { TicketService } from '../../tickets/TicketService';
import { aDesPaiements } from './aDesPaiements';

/**
 * Deletes the stored order that the cart edits, with those that it has taken over, and empties the cart. False when
 * that can't be, as with money that wasn't given back: the cart stays. Undefined while something else happens to it.
 * Else gives the dishes that the kitchen goes on making unless somebody tells it.
 */
export function supprimerCommande(estRembourse = false): Promise<readonly string[] | false | undefined> {
  return cartOperation.run(async () => {
    const cart = ticketStore.getSnapshot();
    if (!estRembourse && aDesPaiements()) return false;
    const ids = [...cart.absorbedTicketIds, cart.currentPendingTicketId].filter((id) => id !== null);
    const realm = RealmService.getReadable();
    const takenBack = watchTakenBack(
      ids.flatMap((id) => {
        const order = realm.find('Ticket', id);
        return order && !estVente(order) ? [orderOfTicket(realm, order)] : [];
      }),
    );
    for (const id of ids) if (!(await TicketService.deleteTicket(id))) return false;
    retirerDuPanier(cart);
    return takenBack([]);
  });
}
