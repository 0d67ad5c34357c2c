import type { Cart } from '../../cart/Cart';
import { SuiteService } from '../../cart/courses/SuiteService';
import { itemOfDish } from '../../printing/slips/announceDishes';
import { platEnCuisine } from '../../printing/slips/ProductionItem';
import type { CartCopy } from '../../tickets/copies/cartCopies';
import { waitingDishes } from '../../tickets/copies/knownCourses';
import type { SeparationContext } from '../separation/SeparationContext';

type Part = Pick<SeparationContext, 'items'>;

const unitsOf = (items: readonly { readonly quantity: number }[]) =>
  items.reduce((sum, { quantity }) => sum + quantity, 0);

/**
 * The courses that wait in the kitchen and can't be called any more once this is paid, with their dishes: "Desserts (2x
 * GLACE)". As long as other parts of the bill are open, their order can still call them.
 */
export function uncalledCourses(
  { items, copies }: Pick<Cart, 'items' | 'copies'>,
  part?: Part | null,
): string[] {
  if (!SuiteService.isActive() || (part && unitsOf(items) - unitsOf(part.items) > 1e-6)) return [];
  const waiting = Object.values(copies).flatMap((copy) => waitingDishes((copy as CartCopy).order));
  const sold = new Set(items.map(({ article }) => article.id));
  const courses = new Map<number, Map<string, (typeof waiting)[number]>>();
  for (const each of waiting) {
    // Who has taken a dish off the bill doesn't want it called.
    if (!each.isPaid && !sold.has(each.dish.articleId ?? '')) continue;
    const dishes = courses.get(each.announcedIn) ?? new Map();
    const name = each.dish.articleId ?? '';
    dishes.set(name, { ...each, quantity: (dishes.get(name)?.quantity ?? 0) + each.quantity });
    courses.set(each.announcedIn, dishes);
  }
  return [...courses]
    .sort(([a], [b]) => a - b)
    .map(([niveau, dishes]) => {
      const plats = [...dishes.values()].map(({ dish, quantity }) =>
        platEnCuisine({ ...itemOfDish(dish, niveau), quantity }),
      );
      return `${SuiteService.getLibelle(niveau)} (${plats.join(', ')})`;
    });
}
