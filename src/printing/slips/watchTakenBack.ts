/*
 * Finds the dishes that were taken back although a station has them on paper. The first call takes
 * a snapshot of what was told and what still waits in the slip queue; the function it returns
 * compares that with the lines left and the queue as it is then. So the first call must come
 * before the change, and the second after the waiting slips were adjusted.
 */
import { exactAmount } from '../../data/money/roundToStep';
import { isSome } from '../../data/quantities';
import { kitchenKey, productionKeyOfDish } from '../../tickets/copies/Dish';
import type { Line } from '../../tickets/copies/followLines';
import { type OrderCopy, toldOf } from '../../tickets/copies/joinCopies';
import { itemOfDish } from './announceDishes';
import { groupArticlesByProductionCentre } from './groupArticlesByProductionCentre';
import { platEnCuisine } from './ProductionItem';
import { slipQueue } from './slipQueue';

/**
 * Remembers what the kitchen knows of these orders before they change. Then tells, by the lines that are left, what was
 * taken back that it has on paper: no slip says so.
 */
export function watchTakenBack(orders: readonly OrderCopy[]): (left: readonly Line[]) => string[] {
  const known = orders
    .flatMap(({ portions }) => portions)
    .flatMap((portion) => {
      const quantity = toldOf(portion);
      const dish = portion.dish?.value;
      // Nobody in the kitchen misses a portion that was never told.
      if (!dish?.articleId || quantity <= 0) return [];
      const item = itemOfDish(dish, 0, portion.course?.value.centres);
      const key = productionKeyOfDish(dish) ?? '';
      const stations = [...groupArticlesByProductionCentre([item]).keys()];
      return [
        {
          dish,
          quantity,
          item,
          waiting: stations.map((id) => [id, key, slipQueue.unprinted(id, key)] as const),
        },
      ];
    });
  return (left) => {
    // Portions of the same dish draw on one stock: with 2 and 1 told and 2 left, the first keeps
    // both and the second counts as gone.
    const open = new Map<string, number>();
    for (const { dish } of left)
      open.set(kitchenKey(dish), (open.get(kitchenKey(dish)) ?? 0) + dish.quantite);
    const gone = new Map<string, (typeof known)[number]>();
    for (const each of known) {
      const key = kitchenKey(each.dish);
      const kept = Math.min(each.quantity, open.get(key) ?? 0);
      open.set(key, (open.get(key) ?? 0) - kept);
      const quantity = (gone.get(key)?.quantity ?? 0) + each.quantity - kept;
      if (isSome(quantity)) gone.set(key, { ...each, quantity });
    }
    return [...gone.values()].flatMap(({ quantity, item, waiting }) => {
      // Of slips that still wait it was taken off.
      const neverCame = waiting.map(([station, key, before]) => before - slipQueue.unprinted(station, key));
      // The station that lost the fewest waiting pieces decides: with 2 gone, and 2 and 1 fewer
      // waiting at two stations, 2 - 1 = 1 is reported.
      const onPaper = exactAmount(quantity - Math.min(quantity, ...neverCame));
      return onPaper > 0 && waiting.length > 0 ? [platEnCuisine({ ...item, quantity: onPaper })] : [];
    });
  };
}
