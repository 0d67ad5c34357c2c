import { exactAmount } from '../../data/money/roundToStep';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { EMPTY, isSameCopy, joinCopies, leftOf, type OrderCopy, type Portion } from './joinCopies';
import { readOrder } from './notes';
import { keepOrder, storedOrder } from './storedOrders';
import { answerCopy } from './tellOrder';
import { usesElsewhere } from './uses';

const dishesIn = ({ portions }: OrderCopy): number =>
  exactAmount(portions.reduce((sum, portion) => sum + leftOf(portion), 0));

/**
 * Dishes may have moved at one register while they were sold at another one, or moved elsewhere: lets the orders that have
 * dishes in common with this one follow what became of them. Inside the caller's write transaction, once all that it
 * changes is remembered.
 */
export function followMoved(realm: ObjectStore, orderId: string): void {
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
    // Older registers don't find that out by themselves.
    if (dishesIn(joined) !== dishesIn(there)) answerCopy(id);
    followMoved(realm, id);
  }
}
