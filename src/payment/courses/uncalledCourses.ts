import type { Cart } from '../../cart/Cart';
import { SuiteService } from '../../cart/courses/SuiteService';
import { isSome, totalQuantity } from '../../data/quantities';
import type { CartCopy } from '../../tickets/copies/cartCopies';
import { waitingDishes } from '../../tickets/copies/knownCourses';
import type { SeparationContext } from '../separation/SeparationContext';

type Part = Pick<SeparationContext, 'items'>;

/**
 * The names of the courses that wait in the kitchen and can't be called any more once this is paid. As long as other parts
 * of the bill are open, their order can still call them.
 */
export function uncalledCourses(
  { items, copies }: Pick<Cart, 'items' | 'copies'>,
  part?: Part | null,
): string[] {
  const isOtherPartOpen = part && isSome(totalQuantity(items) - totalQuantity(part.items));
  if (!SuiteService.isActive() || isOtherPartOpen) return [];
  const sold = new Set(items.map(({ article }) => article.id));
  const levels = Object.values(copies)
    .flatMap((copy) => waitingDishes((copy as CartCopy).order))
    // Who has taken a dish off the bill doesn't want it called.
    .filter(({ isPaid, dish }) => isPaid || sold.has(dish.articleId ?? ''))
    .map(({ announcedIn }) => announcedIn);
  return [...new Set(levels)].sort((a, b) => a - b).map(SuiteService.getLibelle);
}
