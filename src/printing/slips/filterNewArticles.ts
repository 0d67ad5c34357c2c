import { exactAmount } from '../../data/money/roundToStep';
import { getItemKey, type ProductionItem, quantitiesBy } from './ProductionItem';

/** Tells apart what counts as one dish in the ticket's record. */
const wish = (item: ProductionItem) =>
  JSON.stringify([getItemKey(item), item.niveauSuite || 0, item.commentaire || '']);

/**
 * What a centre wasn't told of yet. Lines that differ only in their note or course are counted together; the
 * difference is what has grown since the ticket was stored `before`, or else what stands last.
 */
export function filterNewArticles<I extends ProductionItem>(
  items: readonly I[],
  toldOf: (key: string) => number,
  before: readonly ProductionItem[] = [],
): I[] {
  const open = new Map([...quantitiesBy(items, getItemKey)].map(([key, sum]) => [key, sum - toldOf(key)]));
  const former = quantitiesBy(before, wish);
  const parts = items.map(() => 0);
  const share = (mostOf: (item: I) => number) => {
    for (const [at, item] of [...items.entries()].reverse()) {
      const key = getItemKey(item);
      const part = Math.max(0, Math.min(open.get(key)!, mostOf(item) - parts[at]!));
      parts[at]! += part;
      open.set(key, open.get(key)! - part);
    }
  };
  share((item) => item.quantity - (former.get(wish(item)) ?? 0));
  share((item) => item.quantity);
  return items
    .map((item, at) => ({ ...item, quantity: exactAmount(parts[at]!) }))
    .filter(({ quantity }) => quantity > 0);
}
