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

export type Line = { readonly id: string; readonly dish: Dish };

type Lot = { readonly portion: Portion; left: number; told: number };
type Share = { readonly line: Line; readonly lot: Lot; readonly quantity: number; readonly told: number };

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
export function followLines(
  changed: readonly { readonly copy: OrderCopy; readonly lines: readonly Line[] }[],
): OrderCopy[] {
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
        shares.push({ line: entry.line, lot, quantity, told });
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

  return orders.map(({ copy, lines }, at) => {
    const taken = new Set(copy.portions.map(({ id }) => id));
    const added: Portion[] = [];
    function add(line: Line, quantity: number, more: Partial<Portion> = {}): void {
      let id = line.id;
      for (let next = 1; taken.has(id); next++) id = `${line.id}+${next}`;
      taken.add(id);
      added.push({ id, quantity, gone: 0, dish: first(line.dish), ...more });
    }

    const portions = copy.portions.map((portion): Portion => {
      if (!isSome(leftOf(portion))) return portion;
      const own = shares.filter(({ lot, line }) => lot.portion === portion && lines.includes(line));
      const key = keyOfDish(portion.dish!.value);
      const same = own.filter(({ line }) => keyOfDish(line.dish) === key);
      const others = own.filter((each) => !same.includes(each));
      const [changed] = others;
      const isChanged = same.length === 0 && others.length === 1;
      const staying = isChanged ? others : same;
      if (!isChanged)
        for (const { line, lot, quantity, told } of others)
          add(line, quantity, { ...knownPart(lot, told), from: portion.from ?? portion.id });
      const left = totalQuantity(staying);
      const takenOff = lots[at]!.find((lot) => lot.portion === portion)?.told ?? 0;
      return settled({
        ...portion,
        ...(isSome(takenOff) && { off: exactAmount((portion.off ?? 0) + takenOff) }),
        gone: Math.max(portion.gone, exactAmount(portion.quantity - left)),
        ...(isChanged && { dish: setAnew(portion.dish, changed!.line.dish) }),
      });
    });

    for (const { line, lot, quantity, told } of shares)
      if (lines.includes(line) && !lots[at]!.includes(lot))
        add(line, quantity, { ...knownPart(lot, told), from: lot.portion.from ?? lot.portion.id });
    for (const { line, quantity } of open[at]!) if (isSome(quantity)) add(line, quantity);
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
