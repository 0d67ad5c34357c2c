import { exactAmount } from '../../data/money/roundToStep';
import { isSome } from '../../data/quantities';
import { type Dish, keyOfDish, kitchenKey } from './Dish';
import type { Line } from './followLines';
import type { OrderCopy, Portion } from './joinCopies';

/** What is left of a portion, and of that what no line has taken yet. */
export type Lot = {
  readonly portion: Portion;
  /** Where it was. */
  readonly orderId: string;
  left: number;
  told: number;
};

/** An order before, and its lines now. */
export type Followed = {
  readonly copy: OrderCopy;
  readonly lines: readonly Line[];
  readonly orderId: string;
  readonly sale: string | undefined;
  readonly lots: readonly Lot[];
  /** How much of each line isn't found in any portion yet. */
  readonly open: readonly { readonly line: Line; quantity: number }[];
};

/** So much of a lot stands on this line of an order now. */
export type Share = {
  readonly line: Line;
  readonly lot: Lot;
  readonly quantity: number;
  readonly told: number;
  readonly to: Followed;
};

export const isMoved = ({ lot, to }: Share): boolean => !to.lots.includes(lot);

/** Lines take from these lots what has the same name, beside the shares that they have already. */
function take(
  to: Followed,
  from: readonly Lot[],
  nameOf: (dish: Dish) => string,
  shares: readonly Share[],
): Share[] {
  const named = new Map<string, Lot[]>();
  // What the kitchen makes already is what stays.
  for (const lot of from.toSorted((a, b) => b.told / b.left - a.told / a.left)) {
    const name = nameOf(lot.portion.dish!.value);
    named.set(name, [...(named.get(name) ?? []), lot]);
  }
  const hasPart = ({ line }: { readonly line: Line }) => shares.some((part) => part.line === line);
  const taken: Share[] = [];
  // A line that kept its dish has grown; another one may be a dish with a new note.
  for (const entry of to.open.toSorted((a, b) => Number(hasPart(a)) - Number(hasPart(b))))
    for (const lot of named.get(nameOf(entry.line.dish)) ?? []) {
      const quantity = Math.min(entry.quantity, lot.left);
      if (!isSome(quantity)) continue;
      const told = Math.min(quantity, lot.told);
      taken.push({ line: entry.line, lot, quantity, told, to });
      entry.quantity = exactAmount(entry.quantity - quantity);
      lot.left = exactAmount(lot.left - quantity);
      lot.told -= told;
    }
  return taken;
}

/**
 * Finds out of which portions the lines are made: of those that are sold alike, else of what the kitchen makes alike, and
 * last of what has left another order, in the same way.
 */
export function shareOut(orders: readonly Followed[]): Share[] {
  const shares: Share[] = [];
  for (const order of orders) shares.push(...take(order, order.lots, keyOfDish, shares));
  for (const order of orders) shares.push(...take(order, order.lots, kitchenKey, shares));
  for (const nameOf of [keyOfDish, kitchenKey])
    for (const order of orders) {
      const elsewhere = orders.flatMap((other) => (other === order ? [] : other.lots));
      shares.push(...take(order, elsewhere, nameOf, shares));
    }
  return shares;
}
