import { RealmService } from '../../data/RealmService';
import { productionKeyOfDish } from '../../tickets/copies/Dish';
import { leftOf, toldOf } from '../../tickets/copies/joinCopies';
import { waitingDishes } from '../../tickets/copies/knownCourses';
import { orderOfTicket } from '../../tickets/copies/storedOrders';
import { addWish, itemOfDish } from './announceDishes';
import type { Wish } from './ProductionItem';

/** What the call of a course has to name: all that waits in it, and what nobody was told of yet. */
export function calledDishes(ticketId: string, niveau: number): Wish[] {
  const realm = RealmService.getReadable();
  const ticket = realm.find('Ticket', ticketId);
  if (!ticket) return [];
  const order = orderOfTicket(realm, ticket);
  const untold = order.portions.flatMap((portion) => {
    const { id, from, dish } = portion;
    const quantity = leftOf(portion) - toldOf(portion);
    return dish && quantity > 0
      ? [{ id, from, dish: dish.value, niveau: dish.value.niveauSuite, quantity }]
      : [];
  });
  const wishes = new Map<string, Wish>();
  for (const { id, from, dish, quantity, ...called } of [...waitingDishes(order), ...untold])
    if (called.niveau === niveau) {
      const share = { id, ...(from && { from }), quantity, key: productionKeyOfDish(dish) ?? '' };
      addWish(wishes, itemOfDish(dish, niveau), dish, share);
    }
  return [...wishes.values()];
}
