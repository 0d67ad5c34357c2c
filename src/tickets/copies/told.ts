import type { Sent } from '../sent/sentQuantities';
import { addSent } from '../sent/sentQuantities';
import { type Dish, productionKeyOfDish } from './Dish';
import { type Course, first, leftOf, type OrderCopy, type Portion, setAnew, toldOf } from './joinCopies';

/**
 * How much of a portion each prep station has on paper, by its id: 0 when it has missed its slip. Who was told by an older
 * register isn't noted: the `makers` of the dish, then.
 */
export function onPaper(portion: Portion, makers: readonly string[] = []): ReadonlyMap<string, number> {
  const { told, course } = portion;
  const known = toldOf(portion);
  if (!told || known <= 0) return new Map();
  const { missing = {} } = told.value;
  const stations = [...(course?.value.centres ?? makers), ...Object.keys(missing)];
  return new Map(stations.map((id) => [id, Math.max(0, known - (missing[id] ?? 0))]));
}

/** What no station misses. */
const knownOf = (portion: Portion): number => Math.min(toldOf(portion), ...onPaper(portion).values());

/** What the kitchen was told of an order, as its ticket records it for other registers. */
export function sentOf({ portions }: Pick<OrderCopy, 'portions'>): Sent {
  let sent: Sent = {};
  for (const portion of portions) {
    const key = portion.dish && leftOf(portion) > 0 && productionKeyOfDish(portion.dish.value);
    if (key) sent = addSent(sent, { [key]: knownOf(portion) });
  }
  return sent;
}

/** Whether a record of what was sent means this dish, at whatever VAT rate. */
function means(recorded: string, dish: Dish): boolean {
  const key = productionKeyOfDish({ ...dish, tauxTva: 0 });
  if (!key || !dish.articleId) return false;
  const [beginning, end] = [`${dish.articleId}_`, key.slice(dish.articleId.length + '_0.0'.length)];
  return recorded.startsWith(beginning) && recorded.slice(beginning.length).replace(/^\d+\.\d/, '') === end;
}

/** The order once its ticket says that this was sent: it was written by a register that knows of no portions. */
export function withSent(order: OrderCopy, sent: Sent): OrderCopy {
  const rest = new Map(Object.entries(sent));
  const portions = order.portions.map((portion): Portion => {
    const dish = portion.dish?.value;
    if (!dish || leftOf(portion) <= 0) return portion;
    let quantity = 0;
    for (const [key, most] of rest) {
      if (!means(key, dish)) continue;
      const part = Math.min(most, leftOf(portion) - quantity);
      rest.set(key, most - part);
      quantity += part;
    }
    if (quantity === knownOf(portion)) return portion;
    const { told } = portion;
    const value = { quantity, note: dish.commentaire };
    return { ...portion, told: told ? { value, count: told.count + 1 } : first(value) };
  });
  return { ...order, portions };
}

/** So much of a portion as a slip has announced. */
export type Announced = {
  readonly id: string;
  readonly from?: string;
  readonly quantity: number;
  /** The name under which tickets record it. */
  readonly key: string;
  /** Of a dish that was announced before, with this note. */
  readonly noteBefore?: string | null;
  /** In which course it was announced before, if that is what has changed. */
  readonly courseBefore?: Course;
  /** So many were taken off the portion before. */
  readonly off?: number;
  /** Other portions that had been part of the same one by then: what is taken off them isn't meant. */
  readonly others?: readonly string[];
};

/**
 * The order once a station has missed a slip, and what of the slip isn't on this order: dishes may have moved since. What
 * was missed is told again with the next slips.
 */
export function withoutAnnounced(
  order: OrderCopy,
  centreId: string,
  announced: readonly Announced[],
): { readonly order: OrderCopy; readonly rest: readonly Announced[] } {
  const rest = announced.map((share) => ({ ...share }));
  function miss(portion: Portion, isMeant: (share: Announced) => boolean): Portion {
    let { told, course } = portion;
    for (const share of rest) {
      const isNote = share.noteBefore !== undefined;
      const missed = told?.value.missing?.[centreId] ?? 0;
      const quantity = Math.min(share.quantity, toldOf(portion) - (isNote ? 0 : missed));
      if (!told || quantity <= 0 || !isMeant(share)) continue;
      share.quantity -= quantity;
      const { value, count } = told;
      const missing = { ...value.missing, [centreId]: missed + quantity };
      told = {
        value: isNote ? { ...value, note: share.noteBefore! } : { ...value, missing },
        count: count + 1,
      };
      if (share.courseBefore) course = setAnew(course, share.courseBefore);
    }
    return { ...portion, ...(told && { told }), ...(course && { course }) };
  }
  const portions = order.portions
    .map((portion) => miss(portion, ({ id }) => id === portion.id))
    .map((portion) =>
      miss(portion, ({ from, id }) => Boolean(portion.from) && portion.from === (from ?? id)),
    );
  const paid = Object.entries(order.paidDishes ?? {}).map(([id, entry]): [string, typeof entry] => {
    const share = rest.find((each) => each.id === id && each.courseBefore?.waits && each.quantity > 0);
    if (!share || entry.value.waits) return [id, entry];
    share.quantity = 0;
    return [id, setAnew(entry, { ...entry.value, waits: true })];
  });
  const isHere = rest.some(({ quantity }, at) => quantity !== announced[at]!.quantity);
  if (!isHere) return { order, rest: announced };
  const paidDishes = paid.length > 0 && { paidDishes: Object.fromEntries(paid) };
  return { order: { ...order, portions, ...paidDishes }, rest: rest.filter(({ quantity }) => quantity > 0) };
}
