import { exactAmount } from '../../data/money/roundToStep';
import { isSome } from '../../data/quantities';

/**
 * What became of a portion, and of how much of it. Each number only ever grows, and together they may be more than there
 * was: registers that were apart have each done something with the same dish.
 */
export type Uses = Readonly<Record<string, number>>;

/** Taken off the order, neither sold nor moved. */
export const TAKEN_OFF = 'off';
const CAME_FROM = '<';
const PAID_AS = '=';

/** Where a portion is. Within its own order that has no name. */
export type Place = { readonly orderId: string; readonly id: string };

/** It went to this other portion. */
export const movedTo = ({ orderId, id }: Place): string => `${orderId}/${id}`;
/** So much of it was sold or taken off there already, unheard by whoever moved it: often nothing. */
export const cameFrom = (place: Place): string => CAME_FROM + movedTo(place);
/** So much of what went to this portion was paid. That is no use of its own. */
const paidAs = (moved: string): string => PAID_AS + moved;

function placeIn(name: string): Place {
  const at = name.indexOf('/');
  return { orderId: name.slice(0, at), id: name.slice(at + 1) };
}

const sum = (quantities: readonly number[]) => exactAmount(quantities.reduce((all, each) => all + each, 0));

export const sumOf = (uses: Uses = {}): number =>
  sum(Object.entries(uses).flatMap(([name, quantity]) => (name.startsWith(PAID_AS) ? [] : [quantity])));

/** The sales that have paid for it, by their names, and how much. */
export const salesIn = (uses: Uses = {}): [name: string, quantity: number][] =>
  Object.entries(uses).filter(([name]) => name !== TAKEN_OFF && !name.includes('/'));

/** The portion that it was part of before it moved, or had a new note. */
export function originIn(uses: Uses = {}): Place | null {
  const name = Object.keys(uses).find((each) => each.startsWith(CAME_FROM));
  return name ? placeIn(name.slice(CAME_FROM.length)) : null;
}

/** Where it went, and how much of that was paid there. Every register has the same one first. */
export function movesIn(uses: Uses = {}) {
  const names = Object.keys(uses).filter((name) => name.includes('/') && !/^[<=]/.test(name));
  return names.sort().map((name) => {
    const quantity = uses[name]!;
    return { name, place: placeIn(name), quantity, paid: Math.min(quantity, uses[paidAs(name)] ?? 0) };
  });
}

const paidOf = (uses: Uses | undefined): number =>
  sum([...salesIn(uses).map(([, quantity]) => quantity), ...movesIn(uses).map(({ paid }) => paid)]);

export function joinUses(a: Uses = {}, b: Uses = {}): Uses {
  const names = Object.keys({ ...a, ...b });
  return Object.fromEntries(names.map((name) => [name, Math.max(a[name] ?? 0, b[name] ?? 0)]));
}

export function addUse(uses: Uses = {}, name: string, quantity: number): Uses {
  return isSome(quantity) ? { ...uses, [name]: exactAmount((uses[name] ?? 0) + quantity) } : uses;
}

/** The same in a copy whose portions have other ids. */
export function withOtherIds(uses: Uses, nameOf: (id: string) => string): Uses {
  const renamed = (name: string) => name.replace(/^([<=]?\/)(.*)$/, (_, sign, id) => `${sign}${nameOf(id)}`);
  return Object.fromEntries(Object.entries(uses).map(([name, quantity]) => [renamed(name), quantity]));
}

type Used = { readonly id: string; readonly quantity: number; readonly uses?: Uses };
type Found = { readonly place: Place; readonly uses: Uses };

/** Whether more of it was paid than there was, here or where it went. */
export const isOverpaid = ({ quantity, uses }: Used): boolean => isSome(paidOf(uses) - quantity);

/**
 * What has moved of a portion though it was gone already, or had moved elsewhere. What was paid where it went counts first.
 * The more is known, the more it is, and never less. Whoever deletes an order takes no dish off another table, unless some
 * of it was paid.
 */
function goneOfMoved({ id, quantity, uses = {} }: Used, orderId: string, isPaid: boolean): Found[] {
  const moves = movesIn(uses);
  const [moved, paid] = [sum(moves.map((move) => move.quantity)), sum(moves.map((move) => move.paid))];
  let left = quantity - paid - (sumOf(uses) - moved);
  return moves.flatMap((move) => {
    const isElsewhere = move.place.orderId !== '';
    const open = move.quantity - move.paid;
    const most = left + (isElsewhere && !isPaid ? (uses[TAKEN_OFF] ?? 0) : 0);
    const stays = Math.min(open, Math.max(0, most));
    left -= stays;
    const gone = exactAmount(open - stays);
    const origin = { orderId: isElsewhere ? orderId : '', id };
    return isSome(gone) ? [{ place: move.place, uses: { [cameFrom(origin)]: gone } }] : [];
  });
}

/** What follows from these portions for those that they have become, and for those that they were part of. */
export function usesElsewhere(portions: readonly Used[], orderId: string): Found[] {
  const isPaid = portions.some(({ uses }) => paidOf(uses) > 0);
  return portions.flatMap((portion) => {
    const { id, quantity, uses = {} } = portion;
    const found = isSome(sumOf(uses) - quantity) ? goneOfMoved(portion, orderId, isPaid) : [];
    const place = originIn(uses);
    const paid = paidOf(uses);
    if (!place || paid === 0) return found;
    const own = movedTo({ orderId: place.orderId && orderId, id });
    return [...found, { place, uses: { [paidAs(own)]: paid } }];
  });
}
