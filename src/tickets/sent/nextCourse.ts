import type { CartItem } from '../../cart/CartItem';
import { type CalledCourses, getNextSuiteToCall } from '../../cart/courses/courses';
import { isSome } from '../../data/quantities';
import type { CartCopy } from '../copies/cartCopies';
import { productionKeyOfDish } from '../copies/Dish';
import { toldOf } from '../copies/joinCopies';
import { courseOf, waitingDishes } from '../copies/knownCourses';
import { productionKey } from './productionKey';

type Panier = {
  readonly items: readonly CartItem[];
  readonly copies: Readonly<Record<string, unknown>>;
};

/** Takes no account of the VAT: that of a dish changes with the cart's. */
const keyOf = ({ article: { id, sousArticles }, niveauSuite }: CartItem) =>
  `${niveauSuite} ${productionKey({
    articleId: id,
    options: sousArticles?.map(({ libelle, quantite }) => ({ libelle, quantite })) ?? [],
  })}`;

/**
 * The next course that can be called; null when none can. What the kitchen makes already isn't called, whatever its
 * course; what was paid while it waited still is.
 */
export function nextCourse({ items, copies }: Panier, appelees: CalledCourses): number | null {
  const orders = Object.values(copies).map((copy) => (copy as CartCopy).order);
  const made = new Map<string, number>();
  for (const order of orders)
    for (const portion of order.portions) {
      const dish = portion.dish?.value;
      if (!dish || toldOf(portion) <= 0 || courseOf(order, portion).waits) continue;
      const key = `${dish.niveauSuite} ${productionKeyOfDish({ ...dish, tauxTva: 0 })}`;
      made.set(key, (made.get(key) ?? 0) + toldOf(portion));
    }
  const toMake = items.filter((item) => {
    const key = keyOf(item);
    const left = item.quantity - (made.get(key) ?? 0);
    made.set(key, Math.max(0, -left));
    return isSome(left);
  });
  const paid = orders.flatMap((order) => waitingDishes({ ...order, portions: [] }));
  return getNextSuiteToCall([...toMake, ...paid.map(({ niveau }) => ({ niveauSuite: niveau }))], appelees);
}
