import { RealmService } from '../../data/RealmService';
import { writeSurely } from '../../data/writeSurely';
import { productionKeyOfDish } from '../../tickets/copies/Dish';
import { leftOf, toldOf } from '../../tickets/copies/joinCopies';
import { waitingDishes, withWaiting } from '../../tickets/copies/knownCourses';
import { orderIdOf } from '../../tickets/copies/memory';
import { keepOrder, orderOfTicket } from '../../tickets/copies/storedOrders';
import { estVente } from '../../tickets/estVente';
import { addWish, itemOfDish } from './announceDishes';
import type { Wish } from './ProductionItem';
import { shareOf } from './shareOf';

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
      const portion = order.portions.find((each) => each.id === id);
      const share = portion
        ? shareOf(order, portion, dish, quantity)
        : { id, ...(from && { from }), quantity, key: productionKeyOfDish(dish) ?? '' };
      addWish(wishes, itemOfDish(dish, niveau), dish, share);
    }
  return [...wishes.values()];
}

/** Some centres have the call of these dishes: the next one is only for the others. */
export async function noteCalled(
  ticketId: string,
  called: readonly Wish[],
  missed: readonly Wish[],
): Promise<void> {
  const idsOf = (wishes: readonly Wish[]) =>
    new Set(wishes.flatMap(({ annonce = [] }) => annonce.map(({ id }) => id)));
  const [all, open] = [idsOf(called), idsOf(missed)];
  if (all.size === open.size) return;
  await writeSurely(() => {
    const realm = RealmService.getRealm();
    const ticket = realm.find('Ticket', ticketId);
    if (!ticket || estVente(ticket)) return;
    const order = withWaiting(orderOfTicket(realm, ticket), ({ id }) => all.has(id) && !open.has(id), false);
    keepOrder(realm, orderIdOf(realm, ticketId), order);
  });
}
