import type { OrderCopy, Portion } from './joinCopies';

const originOf = ({ id, from }: Portion) => from ?? id;

/**
 * What the cart did to the order that it showed, without the parts of a dish that it told apart if another register
 * took some of that dish meanwhile: they would be due beside what was taken.
 */
export function withoutDisputed(shown: OrderCopy, changed: OrderCopy, stored: OrderCopy): OrderCopy {
  const known = new Map(shown.portions.map((portion) => [portion.id, portion]));
  const taken = new Set(
    stored.portions.flatMap(({ id, gone }) => {
      const before = known.get(id);
      return before && gone > before.gone ? [originOf(before)] : [];
    }),
  );
  const disputed = new Set(
    changed.portions.flatMap(({ id, from }) => (from && !known.has(id) && taken.has(from) ? [from] : [])),
  );
  if (disputed.size === 0) return changed;
  return {
    ...changed,
    portions: changed.portions.flatMap((portion) =>
      disputed.has(originOf(portion)) ? (known.get(portion.id) ?? []) : [portion],
    ),
  };
}
