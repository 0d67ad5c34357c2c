import { RealmService } from '../../data/RealmService';
import { askToTellKitchen } from '../../printing/kitchenNotices';
import { itemOfDish } from '../../printing/slips/announceDishes';
import { platEnCuisine } from '../../printing/slips/ProductionItem';
import { watchTakenBack } from '../../printing/slips/watchTakenBack';
import type { OrderCopy } from '../../tickets/copies/joinCopies';
import { waitingDishes } from '../../tickets/copies/knownCourses';
import { orderOfTicket } from '../../tickets/copies/storedOrders';
import { estVente } from '../../tickets/estVente';
import { nameOfOrder } from '../../tickets/orders/nameOfOrder';
import { TicketService } from '../../tickets/TicketService';

/** The dishes of these orders that were paid and still wait for a call. */
const paidAndWaiting = (orders: readonly OrderCopy[]): string[] =>
  orders
    .flatMap((order) => waitingDishes({ ...order, portions: [] }))
    .map(({ dish, niveau, quantity }) => platEnCuisine({ ...itemOfDish(dish, niveau), quantity }));

/**
 * Deletes these waiting orders, and says what the kitchen has to know, under the name of the last one. False when one of
 * them can't be deleted.
 */
export async function deleteOrders(ids: readonly string[]): Promise<boolean> {
  const realm = RealmService.getReadable();
  const tickets = ids.flatMap((id) => {
    const ticket = realm.find('Ticket', id);
    return ticket && !estVente(ticket) ? [ticket] : [];
  });
  const orders = tickets.map((ticket) => orderOfTicket(realm, ticket));
  const order = tickets.map(nameOfOrder).at(-1) ?? '';
  const takenBack = watchTakenBack(orders);
  for (const id of ids) if (!(await TicketService.deleteTicket(id))) return false;
  askToTellKitchen({ why: 'takenOff', what: takenBack([]), order });
  askToTellKitchen({ why: 'neverCalled', what: paidAndWaiting(orders), order });
  return true;
}
