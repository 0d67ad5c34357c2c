import type { Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { dishOfLine, keyOfDish } from './Dish';
import { leftOf } from './joinCopies';
import { orderOfTicket } from './storedOrders';

/** By the ids of an order's lines what they were ordered as. That stays, whatever is changed in a dish. */
export function originsOfLines(realm: ObjectStore, order: Ticket): ReadonlyMap<string, readonly string[]> {
  const { portions } = orderOfTicket(realm, order);
  const origins = new Map<string, string[]>();
  for (const portion of portions) {
    if (!portion.dish || leftOf(portion) <= 0) continue;
    const key = keyOfDish(portion.dish.value);
    origins.set(key, [...(origins.get(key) ?? []), portion.from ?? portion.id]);
  }
  return new Map(order.lignes.map((ligne) => [ligne.id, origins.get(keyOfDish(dishOfLine(ligne))) ?? []]));
}
