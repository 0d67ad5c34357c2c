import type { CartItem } from '../../../cart/CartItem';
import { exactAmount } from '../../../data/money/roundToStep';

/** Counted once for each state of the cart, however many tiles ask. */
const counted = new WeakMap<readonly CartItem[], ReadonlyMap<string, number>>();

/** How many of each article the lines hold together, by its id. */
export function unitsInCart(items: readonly CartItem[]): ReadonlyMap<string, number> {
  const known = counted.get(items);
  if (known) return known;
  const units = new Map<string, number>();
  for (const { article, quantity } of items) {
    units.set(article.id, exactAmount((units.get(article.id) ?? 0) + quantity));
  }
  counted.set(items, units);
  return units;
}
