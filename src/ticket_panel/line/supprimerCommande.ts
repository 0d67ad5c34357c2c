import { cartOperation } from '../../cart/operation/cartOperation';
import { retirerDuPanier } from '../../cart/operation/retirerDuPanier';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { askToTellKitchen } from '../../printing/kitchenNotices';
import { itemOfDish } from '../../printing/slips/announceDishes';
import { platEnCuisine } from '../../printing/slips/ProductionItem';
import { watchTakenBack } from '../../printing/slips/watchTakenBack';
import type { OrderCopy } from '../../tickets/copies/joinCopies';
import { waitingDishes } from '../../tickets/copies/knownCourses';
import { orderOfTicket } from '../../tickets/copies/storedOrders';
import { estVente } from '../../tickets/estVente';
import { TicketService } from '../../tickets/TicketService';
import { aDesPaiements } from './aDesPaiements';

/** The dishes of these orders that were paid and still wait for a call. */
const paidAndWaiting = (orders: readonly OrderCopy[]): string[] =>
  orders
    .flatMap((order) => waitingDishes({ ...order, portions: [] }))
    .map(({ dish, niveau, quantity }) => platEnCuisine({ ...itemOfDish(dish, niveau), quantity }));

/**
 * Deletes the stored order that the cart edits, with those that it has taken over, and empties the cart. False when
 * that can't be, as with money that wasn't given back: the cart stays. Undefined while something else happens to it.
 */
export function supprimerCommande(estRembourse = false): Promise<boolean | undefined> {
  return cartOperation.run(async () => {
    const cart = ticketStore.getSnapshot();
    if (!estRembourse && aDesPaiements()) return false;
    const ids = [...cart.absorbedTicketIds, cart.currentPendingTicketId].filter((id) => id !== null);
    const realm = RealmService.getReadable();
    const orders = ids.flatMap((id) => {
      const order = realm.find('Ticket', id);
      return order && !estVente(order) ? [orderOfTicket(realm, order)] : [];
    });
    const takenBack = watchTakenBack(orders);
    for (const id of ids) if (!(await TicketService.deleteTicket(id))) return false;
    retirerDuPanier(cart);
    const { tableNumber: table } = cart;
    askToTellKitchen({ why: 'takenOff', what: takenBack([]), table });
    askToTellKitchen({ why: 'neverCalled', what: paidAndWaiting(orders), table });
    return true;
  });
}
