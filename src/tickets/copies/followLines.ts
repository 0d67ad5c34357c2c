import { exactAmount } from '../../data/money/roundToStep';
import { isSome, totalQuantity } from '../../data/quantities';
import { type Dish, keyOfDish } from './Dish';
import {
  first,
  leftOf,
  type OrderCopy,
  type Portion,
  setAnew,
  settled,
  type Told,
  toldOf,
} from './joinCopies';
import { withKnownCourses } from './knownCourses';
import { linesByKey } from './linesOfPortions';
import { type Followed, isMoved, type Lot, type Share, shareOut } from './shareOut';
import { followingId } from './ticketIdOf';
import { addUse, cameFrom, movedTo, TAKEN_OFF, type Uses } from './uses';

export type Line = { readonly id: string; readonly dish: Dish };

/** A copy before, and its lines after something was changed. */
type Changed = {
  readonly copy: OrderCopy;
  readonly lines: readonly Line[];
  /** Needed where dishes may go from one order to another. */
  readonly orderId?: string;
  /** The name of the sale that these lines are. */
  readonly sale?: string;
};

/** A line loses its article when this register's catalogue doesn't have it; the portions still know it. */
function withArticle(line: Line, portions: readonly Portion[]): Line {
  if (line.dish.articleId !== null) return line;
  const key = keyOfDish(line.dish);
  const known = portions.find(({ dish }) => dish && keyOfDish({ ...dish.value, articleId: null }) === key);
  return known ? { ...line, dish: { ...line.dish, articleId: known.dish!.value.articleId } } : line;
}

function prepare(changed: readonly Changed[]): Followed[] {
  const copies = changed.map(({ copy }) => withKnownCourses(copy));
  const all = copies.flatMap(({ portions }) => portions);
  return changed.map(({ orderId = '', sale, ...each }, at) => {
    const copy = copies[at]!;
    const lines = each.lines.map((line) => withArticle(line, all));
    const lots = copy.portions
      .filter((portion) => isSome(leftOf(portion)))
      .map((portion): Lot => ({ portion, orderId, left: leftOf(portion), told: toldOf(portion) }));
    const open = lines.map((line) => ({ line, quantity: line.dish.quantite }));
    return { copy, lines, orderId, sale, lots, open };
  });
}

type NewId = (id: string) => string;

/** Gives ids that no portion of this copy has. */
function idsBeside({ portions }: OrderCopy): NewId {
  const taken = new Set(portions.map(({ id }) => id));
  return (id) => {
    let own = id;
    for (let next = 1; taken.has(own); next++) own = `${id}+${next}`;
    taken.add(own);
    return own;
  };
}

/** Two registers may each move a dish to the same line, apart from each other: these are two portions. */
function idOfMoved({ line, lot, to }: Share, newId: NewId): string {
  if (to.sale) return newId(line.id);
  const { id, gone } = lot.portion;
  const part = followingId(lot.orderId, id, String(gone)).slice(0, 8);
  return newId(`${line.id}+${part}`);
}

function knownPart({ portion: { told, course } }: Lot, quantity: number): Pick<Portion, 'told' | 'course'> {
  if (!told || !isSome(quantity)) return {};
  const { note, missing = {} } = told.value;
  const rest = Object.entries(missing).map(([station, most]) => [station, Math.min(most, quantity)]);
  const value: Told = { quantity, note, ...(rest.length > 0 && { missing: Object.fromEntries(rest) }) };
  return { told: first(value), ...(course && { course: first(course.value) }) };
}

const ordered = (id: string, { dish }: Line, quantity: number): Portion => ({
  id,
  quantity,
  gone: 0,
  dish: first(dish),
});

/** What was part of another portion, in this order or elsewhere. */
const partOf = ({ line, lot, quantity, told }: Share, id: string, orderId: string): Portion => ({
  ...ordered(id, line, quantity),
  ...knownPart(lot, told),
  from: lot.portion.from ?? lot.portion.id,
  uses: { [cameFrom({ orderId, id: lot.portion.id })]: 0 },
});

/** The portion once these shares are all that lines have of it, and the parts that are another dish of its order now. */
function divide(
  lot: Lot,
  shares: readonly Share[],
  newId: NewId,
  becameOf: (moved: Share) => string,
): readonly [Portion, ...parts: Portion[]] {
  const { portion } = lot;
  const own = shares.filter((each) => !isMoved(each));
  const key = keyOfDish(portion.dish!.value);
  const same = own.filter(({ line }) => keyOfDish(line.dish) === key);
  const others = own.filter((each) => !same.includes(each));
  // What became another dish as a whole stays the same portion.
  const changed = same.length === 0 && others.length === 1 ? others[0] : undefined;
  const parts = changed ? [] : others.map((each) => partOf(each, newId(each.line.id), ''));

  let uses: Uses = portion.uses ?? {};
  for (const { id, quantity } of parts) uses = addUse(uses, movedTo({ orderId: '', id }), quantity);
  for (const each of shares.filter(isMoved)) uses = addUse(uses, becameOf(each), each.quantity);
  uses = addUse(uses, TAKEN_OFF, lot.left);
  const left = totalQuantity(changed ? [changed] : same);
  const rest = settled({
    ...portion,
    ...(isSome(lot.told) && { off: exactAmount((portion.off ?? 0) + lot.told) }),
    gone: Math.max(portion.gone, exactAmount(portion.quantity - left)),
    ...(Object.keys(uses).length > 0 && { uses }),
    ...(changed && { dish: setAnew(portion.dish, changed.line.dish) }),
  });
  return [rest, ...parts];
}

/**
 * Copies of orders after their lines were changed, together if dishes went from one to another. What the kitchen
 * was told of a dish follows it, whatever its new note, price, VAT or table.
 */
export function followLines(changed: readonly Changed[]): OrderCopy[] {
  const orders = prepare(changed);
  const shares = shareOut(orders);
  const newIds = new Map(orders.map((order) => [order, idsBeside(order.copy)]));
  const ids = new Map(
    shares.filter(isMoved).map((each) => [each, idOfMoved(each, newIds.get(each.to)!)] as const),
  );
  const becameOf = (each: Share) => each.to.sale ?? movedTo({ orderId: each.to.orderId, id: ids.get(each)! });

  return orders.map((order) => {
    const { copy, lines, lots, open } = order;
    const newId = newIds.get(order)!;
    const divided = copy.portions.map((portion) => {
      const lot = lots.find((each) => each.portion === portion);
      const own = shares.filter((each) => each.lot === lot);
      return lot ? divide(lot, own, newId, becameOf) : ([portion] as const);
    });
    const portions = [
      ...divided.map(([portion]) => portion),
      ...divided.flatMap(([, ...parts]) => parts),
      ...[...ids].flatMap(([each, id]) => (each.to === order ? [partOf(each, id, each.lot.orderId)] : [])),
      ...open.flatMap(({ line, quantity }) =>
        isSome(quantity) ? [ordered(newId(line.id), line, quantity)] : [],
      ),
    ];
    return { ...copy, portions: withExactTotals(portions, lines) };
  });
}

/** A third of what was moved may cost a centime more than the other two: the lines say what they cost. */
function withExactTotals(portions: readonly Portion[], lines: readonly Line[]): readonly Portion[] {
  const made = linesByKey(portions);
  const odd = new Map(
    lines.flatMap(({ dish }) => {
      const key = keyOfDish(dish);
      const own = made.get(key);
      return own && exactAmount(own.prixTotal - dish.prixTotal) !== 0 ? [[key, dish]] : [];
    }),
  );
  if (odd.size === 0) return portions;
  return portions.map((portion) => {
    const dish = portion.dish && odd.get(keyOfDish(portion.dish.value));
    return dish ? { ...portion, dish: setAnew(portion.dish, dish) } : portion;
  });
}
