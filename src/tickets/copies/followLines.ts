import { exactAmount } from '../../data/money/roundToStep';
import { isSome, totalQuantity } from '../../data/quantities';
import { type Dish, keyOfDish, kitchenKey } from './Dish';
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
import { followingId } from './ticketIdOf';
import { addUse, cameFrom, movedTo, TAKEN_OFF } from './uses';

export type Line = { readonly id: string; readonly dish: Dish };

type Lot = { readonly portion: Portion; left: number; told: number };
type Share = {
  readonly line: Line;
  readonly lot: Lot;
  readonly quantity: number;
  readonly told: number;
  /** Among the copies, where the line is. */
  readonly at: number;
};

/** A copy before, and its lines after something was changed. */
type Changed = {
  readonly copy: OrderCopy;
  readonly lines: readonly Line[];
  /** Needed where dishes may go from one order to another. */
  readonly orderId?: string;
  /** The name of the sale that these lines are. */
  readonly sale?: string;
};

function knownPart({ portion: { told, course } }: Lot, quantity: number): Pick<Portion, 'told' | 'course'> {
  if (!told || !isSome(quantity)) return {};
  const { note, missing = {} } = told.value;
  const rest = Object.entries(missing).map(([centre, most]) => [centre, Math.min(most, quantity)]);
  const value: Told = { quantity, note, ...(rest.length > 0 && { missing: Object.fromEntries(rest) }) };
  return { told: first(value), ...(course && { course: first(course.value) }) };
}

/** A line loses its article when this register's catalogue doesn't have it; the portions still know it. */
function withArticle(line: Line, portions: readonly Portion[]): Line {
  if (line.dish.articleId !== null) return line;
  const key = keyOfDish(line.dish);
  const known = portions.find(({ dish }) => dish && keyOfDish({ ...dish.value, articleId: null }) === key);
  return known ? { ...line, dish: { ...line.dish, articleId: known.dish!.value.articleId } } : line;
}

/**
 * Copies of orders after their lines were changed, together if dishes went from one to another. What the kitchen
 * was told of a dish follows it, whatever its new note, price, VAT or table.
 */
export function followLines(changed: readonly Changed[]): OrderCopy[] {
  const copies = changed.map(({ copy }) => withKnownCourses(copy));
  const all = copies.flatMap(({ portions }) => portions);
  const orders = changed.map(({ lines }, at) => ({
    copy: copies[at]!,
    lines: lines.map((line) => withArticle(line, all)),
  }));
  const lots = orders.map(({ copy }) =>
    copy.portions
      .filter((portion) => isSome(leftOf(portion)))
      .map((portion): Lot => ({ portion, left: leftOf(portion), told: toldOf(portion) })),
  );
  const open = orders.map(({ lines }) => lines.map((line) => ({ line, quantity: line.dish.quantite })));
  const shares: Share[] = [];

  function share(at: number, from: readonly Lot[], nameOf: (dish: Dish) => string): void {
    const named = new Map<string, Lot[]>();
    // What the kitchen makes already is what stays.
    for (const lot of from.toSorted((a, b) => b.told / b.left - a.told / a.left)) {
      const name = nameOf(lot.portion.dish!.value);
      named.set(name, [...(named.get(name) ?? []), lot]);
    }
    const hasPart = ({ line }: { readonly line: Line }) => shares.some((part) => part.line === line);
    // A line that kept its dish has grown; another one may be a dish with a new note.
    for (const entry of open[at]!.toSorted((a, b) => Number(hasPart(a)) - Number(hasPart(b))))
      for (const lot of named.get(nameOf(entry.line.dish)) ?? []) {
        const quantity = Math.min(entry.quantity, lot.left);
        if (!isSome(quantity)) continue;
        const told = Math.min(quantity, lot.told);
        shares.push({ line: entry.line, lot, quantity, told, at });
        entry.quantity = exactAmount(entry.quantity - quantity);
        lot.left = exactAmount(lot.left - quantity);
        lot.told -= told;
      }
  }
  for (const [at, own] of lots.entries()) share(at, own, keyOfDish);
  for (const [at, own] of lots.entries()) share(at, own, kitchenKey);
  for (const at of lots.keys())
    share(
      at,
      lots.flatMap((others, place) => (place === at ? [] : others)),
      kitchenKey,
    );

  const taken = copies.map(({ portions }) => new Set(portions.map(({ id }) => id)));
  function newId(at: number, id: string): string {
    let own = id;
    for (let next = 1; taken[at]!.has(own); next++) own = `${id}+${next}`;
    taken[at]!.add(own);
    return own;
  }
  const isMoved = ({ lot, at }: Share) => !lots[at]!.includes(lot);
  const placeOf = (lot: Lot) => ({
    orderId: changed[lots.findIndex((own) => own.includes(lot))]!.orderId ?? '',
    id: lot.portion.id,
  });
  /** Two registers may each move a dish to the same line, apart from each other: these are two portions. */
  function idOfMoved({ line, lot, at }: Share): string {
    if (changed[at]!.sale) return newId(at, line.id);
    const { orderId, id } = placeOf(lot);
    const part = followingId(orderId, id, String(lot.portion.gone)).slice(0, 8);
    return newId(at, `${line.id}+${part}`);
  }
  const ids = new Map(shares.filter(isMoved).map((each) => [each, idOfMoved(each)]));
  const becameOf = (each: Share) => {
    const { sale, orderId = '' } = changed[each.at]!;
    return sale ?? movedTo({ orderId, id: ids.get(each)! });
  };

  return orders.map(({ copy, lines }, at) => {
    const added: Portion[] = [];
    function add(id: string, { dish }: Line, quantity: number, more: Partial<Portion> = {}): void {
      added.push({ id, quantity, gone: 0, dish: first(dish), ...more });
    }

    const portions = copy.portions.map((portion): Portion => {
      if (!isSome(leftOf(portion))) return portion;
      const all = shares.filter(({ lot }) => lot.portion === portion);
      const own = all.filter((each) => !isMoved(each));
      const key = keyOfDish(portion.dish!.value);
      const same = own.filter(({ line }) => keyOfDish(line.dish) === key);
      const others = own.filter((each) => !same.includes(each));
      const [changed] = others;
      const isChanged = same.length === 0 && others.length === 1;
      const staying = isChanged ? others : same;
      let { uses = {} } = portion;
      if (!isChanged)
        for (const { line, lot, quantity, told } of others) {
          const id = newId(at, line.id);
          const part = {
            from: portion.from ?? portion.id,
            uses: { [cameFrom({ orderId: '', id: portion.id })]: 0 },
          };
          add(id, line, quantity, { ...knownPart(lot, told), ...part });
          uses = addUse(uses, movedTo({ orderId: '', id }), quantity);
        }
      for (const each of all.filter(isMoved)) uses = addUse(uses, becameOf(each), each.quantity);
      const left = totalQuantity(staying);
      const lot = lots[at]!.find((each) => each.portion === portion)!;
      uses = addUse(uses, TAKEN_OFF, lot.left);
      return settled({
        ...portion,
        ...(isSome(lot.told) && { off: exactAmount((portion.off ?? 0) + lot.told) }),
        gone: Math.max(portion.gone, exactAmount(portion.quantity - left)),
        ...(Object.keys(uses).length > 0 && { uses }),
        ...(isChanged && { dish: setAnew(portion.dish, changed!.line.dish) }),
      });
    });

    for (const each of shares) {
      const { line, lot, quantity, told } = each;
      if (each.at !== at || !isMoved(each)) continue;
      const part = { from: lot.portion.from ?? lot.portion.id, uses: { [cameFrom(placeOf(lot))]: 0 } };
      add(ids.get(each)!, line, quantity, { ...knownPart(lot, told), ...part });
    }
    for (const { line, quantity } of open[at]!) if (isSome(quantity)) add(newId(at, line.id), line, quantity);
    return { ...copy, portions: withExactTotals([...portions, ...added], lines) };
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
