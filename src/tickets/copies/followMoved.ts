import { exactAmount } from '../../data/money/roundToStep';
import type { Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { addSent, readSent, sentText } from '../sent/sentQuantities';
import {
  EMPTY,
  hasDishes,
  isSameCopy,
  joinCopies,
  leftOf,
  type OrderCopy,
  type Portion,
  toldOf,
} from './joinCopies';
import { awaitsCall, paidDishesOf, withPaidDishes } from './knownCourses';
import { orderIdOf, readOrder } from './notes';
import { keepOrder, storedOrder } from './storedOrders';
import { answerCopy } from './tellOrder';
import { sentOf } from './told';
import { usesElsewhere } from './uses';

const dishesIn = ({ portions }: OrderCopy): number =>
  exactAmount(portions.reduce((sum, portion) => sum + leftOf(portion), 0));

/**
 * This sale has just paid for dishes that had moved to another order. The kitchen knows of them, and what waits there stays
 * with the one of the two orders that can still call it.
 */
function keepKnown(realm: ObjectStore, sale: Ticket, orderId: string, before: OrderCopy): void {
  const left = new Map(storedOrder(realm, orderId).portions.map((portion) => [portion.id, toldOf(portion)]));
  const portions = before.portions.map((portion): Portion => {
    const sold = toldOf(portion) - (left.get(portion.id) ?? 0);
    return { ...portion, id: `${portion.id}+${sale.id}`, gone: exactAmount(portion.quantity - sold) };
  });
  sale.quantitesImprimees = sentText(addSent(readSent(sale.quantitesImprimees), sentOf({ portions })));
  const paid = paidDishesOf({ ...before, portions, paidDishes: {} });
  const canCall = (order: OrderCopy) =>
    hasDishes(order) && Object.values(paid).every(({ value }) => awaitsCall(order, value.dish));
  const heir = [orderIdOf(realm, sale.id), orderId].find((id) => canCall(storedOrder(realm, id)));
  if (heir) keepOrder(realm, heir, withPaidDishes(storedOrder(realm, heir), paid));
}

/**
 * Dishes may have moved at one register while they were sold at another one, or moved elsewhere: lets the orders that have
 * dishes in common with this one follow what became of them. Inside the caller's write transaction, once all that it
 * changes is remembered. `sale` is what has changed, if it has paid for some of them.
 */
export function followMoved(realm: ObjectStore, orderId: string, sale?: Ticket): void {
  const told = new Map<string, Portion[]>();
  for (const { place, uses } of usesElsewhere(readOrder(realm, orderId).portions, orderId)) {
    if (!place.orderId) continue;
    // Its order may not have been heard of yet.
    const portion = { id: place.id, quantity: 0, gone: 0, uses };
    told.set(place.orderId, [...(told.get(place.orderId) ?? []), portion]);
  }
  for (const [id, portions] of told) {
    const there = storedOrder(realm, id);
    const joined = joinCopies(there, { ...EMPTY, portions });
    if (isSameCopy(joined, there)) continue;
    keepOrder(realm, id, joined);
    if (sale) keepKnown(realm, sale, id, there);
    // Older registers don't find that out by themselves.
    if (dishesIn(joined) !== dishesIn(there)) answerCopy(id);
    followMoved(realm, id, sale);
  }
}
