import { exactAmount } from '../../data/money/roundToStep';
import { isSome } from '../../data/quantities';
import type { Dish } from './Dish';
import { joinUses, sumOf, type Uses, usesElsewhere } from './uses';

/**
 * How two copies of an order become one. All that decides only ever grows: it doesn't matter which copy is older, in
 * what order copies come, or how often. No clock is read.
 */

/** What can be set anew, and how often it was. */
export type Setting<T> = { readonly value: T; readonly count: number };

/** What the kitchen knows of a portion. */
export type Told = {
  readonly quantity: number;
  readonly note: string | null;
  /** How much of it these prep stations don't know, by their ids: their slips were given up. */
  readonly missing?: Readonly<Record<string, number>>;
};

/** In which course the kitchen has a dish. */
export type Course = {
  /** As the dish had it when the kitchen was told. */
  readonly niveau: number;
  /** It isn't made before somebody calls it. */
  readonly waits: boolean;
  /** The prep stations that have it on paper, by their ids: its category may name others meanwhile. */
  readonly centres?: readonly string[];
};

/** A dish that was paid before its course was called: the call still names it. */
export type PaidDish = {
  readonly dish: Dish;
  readonly quantity: number;
  readonly waits: boolean;
  readonly centres?: readonly string[];
  /** The portion of the order that it was part of. */
  readonly from?: string;
};

/** What one save added to an order. More of the same dish, ordered later, is another portion. */
export type Portion = {
  readonly id: string;
  readonly quantity: number;
  /** So many of them were taken off, moved or sold. */
  readonly gone: number;
  /** Missing once nothing is left. */
  readonly dish?: Setting<Dish>;
  readonly told?: Setting<Told>;
  /** Only of what the kitchen was told. */
  readonly course?: Setting<Course>;
  /** So many were taken off that the kitchen was told of: neither sold nor moved. */
  readonly off?: number;
  /** The portion that this one was part of, before it moved or was split. */
  readonly from?: string;
  /** What became of it. Registers that don't note it tell only how much is gone. */
  readonly uses?: Uses;
};

/** What an order has once, as its ticket names it. */
export const ORDER_SETTINGS = ['table', 'commentaire', 'remise', 'niveauCourant', 'caissier'] as const;
export type SettingName = (typeof ORDER_SETTINGS)[number];

export type OrderCopy = {
  readonly portions: readonly Portion[];
  readonly settings: { readonly [N in SettingName]?: Setting<unknown> };
  /** When which course was called, by its number; null once the call was given up. */
  readonly courses: Readonly<Record<string, Setting<string | null>>>;
  /** The order's note as the kitchen knows it. */
  readonly toldNote?: Setting<string | null>;
  /** By ids of their own. */
  readonly paidDishes?: Readonly<Record<string, Setting<PaidDish>>>;
  /** The ids of payments that were given back. */
  readonly refunded: readonly string[];
  /** What an order is created with and keeps. */
  readonly head?: Readonly<Record<string, unknown>>;
};

export const EMPTY: OrderCopy = { portions: [], settings: {}, courses: {}, refunded: [] };

export const first = <T>(value: T): Setting<T> => ({ value, count: 0 });

/** Counts as a change only if it is one. */
export function setAnew<T>(old: Setting<T> | undefined, value: T): Setting<T> {
  if (!old) return first(value);
  return canonicalText(old.value) === canonicalText(value) ? old : { value, count: old.count + 1 };
}

/** The same text for the same content, in whatever order its members came. */
export function canonicalText(value: unknown): string {
  return (
    JSON.stringify(value, (_, member: unknown) =>
      member && typeof member === 'object' && !Array.isArray(member)
        ? Object.fromEntries(Object.entries(member).sort(([a], [b]) => (a < b ? -1 : 1)))
        : member,
    ) ?? ''
  );
}

const greater = <T>(a: T, b: T): T => (canonicalText(a) > canonicalText(b) ? a : b);

/** The one that was set more often; of two equal ones all registers take the same. */
export function joinSettings<T>(
  a: Setting<T> | undefined,
  b: Setting<T> | undefined,
  choose: (a: T, b: T) => T = greater,
): Setting<T> | undefined {
  if (!a || !b) return a ?? b;
  if (a.count !== b.count) return a.count > b.count ? a : b;
  return { value: choose(a.value, b.value), count: a.count };
}

const knowsMore = (a: Told, b: Told): Told =>
  a.quantity === b.quantity ? greater(a, b) : a.quantity > b.quantity ? a : b;

export const leftOf = ({ quantity, gone }: Portion): number => Math.max(0, exactAmount(quantity - gone));

/** How much of a portion is left and the kitchen knows of. What was taken off was what it didn't know, if possible. */
export const toldOf = (portion: Portion): number =>
  Math.min(leftOf(portion), portion.told?.value.quantity ?? 0);

/** Of what is gone only that is remembered, and what slips may still ask for in vain. */
export function settled(portion: Portion): Portion {
  const gone = Math.max(portion.gone, sumOf(portion.uses));
  if (isSome(leftOf({ ...portion, gone }))) return gone === portion.gone ? portion : { ...portion, gone };
  const { id, quantity, off, from, uses } = portion;
  const became = { ...(off && { off }), ...(uses && { uses }) };
  return { id, quantity, gone: quantity, ...became, ...(from && Object.keys(became).length > 0 && { from }) };
}

/**
 * How each member of two copies joins. A new one doesn't compile before it has a rule here, and one in `readSuivi` by which
 * it is read from a frame.
 */
type Joins<T> = { readonly [Name in keyof T]-?: (a: T[Name], b: T[Name]) => T[Name] };

function joinMembers<T extends object>(joins: Joins<T>, a: T, b: T): T {
  const joined: Partial<T> = {};
  for (const name of Object.keys(joins) as (keyof T)[]) {
    const value = joins[name](a[name], b[name]);
    if (value !== undefined) joined[name] = value;
  }
  return joined as T;
}

const PORTION: Joins<Portion> = {
  id: (id) => id,
  quantity: Math.max,
  gone: Math.max,
  dish: (a, b) => joinSettings(a, b),
  told: (a, b) => joinSettings(a, b, knowsMore),
  course: (a, b) => joinSettings(a, b),
  off: (a = 0, b = 0) => Math.max(a, b) || undefined,
  from: (a, b) => a ?? b,
  uses: (a, b) => (a || b) && joinUses(a, b),
};

/** Some of a dish with a new note is another portion of its order: what became of one concerns the other. */
function withOwnParts(portions: readonly Portion[]): readonly Portion[] {
  const found = usesElsewhere(portions, '').filter(({ place }) => place.orderId === '');
  if (found.length === 0) return portions;
  const next = portions.map((portion) => {
    const uses = found
      .filter(({ place }) => place.id === portion.id)
      .reduce((all, each) => joinUses(all, each.uses), portion.uses);
    return canonicalText(uses) === canonicalText(portion.uses)
      ? portion
      : settled({ ...portion, ...(uses && { uses }) });
  });
  return next.some((portion, at) => portion !== portions[at]) ? withOwnParts(next) : portions;
}

type Settings<T> = Readonly<Record<string, Setting<T>>>;

function joinRecords<T>(a: Settings<T> = {}, b: Settings<T> = {}): Settings<T> {
  const names = Object.keys({ ...a, ...b });
  return Object.fromEntries(names.map((name) => [name, joinSettings(a[name], b[name])!] as const));
}

function joinAllPortions(a: readonly Portion[], b: readonly Portion[]): readonly Portion[] {
  const portions = new Map(a.map((portion) => [portion.id, portion]));
  for (const theirs of b) {
    const ours = portions.get(theirs.id);
    portions.set(theirs.id, ours ? settled(joinMembers(PORTION, ours, theirs)) : theirs);
  }
  return withOwnParts([...portions.values()]);
}

const ORDER: Joins<OrderCopy> = {
  portions: joinAllPortions,
  settings: joinRecords,
  courses: joinRecords,
  toldNote: (a, b) => joinSettings(a, b),
  paidDishes: (a, b) => {
    const joined = joinRecords(a, b);
    return Object.keys(joined).length > 0 ? joined : undefined;
  },
  refunded: (a, b) => [...new Set([...a, ...b])],
  head: (a, b) => (a && b ? greater(a, b) : (a ?? b)),
};

export const joinCopies = (a: OrderCopy, b: OrderCopy): OrderCopy => joinMembers(ORDER, a, b);

export const hasDishes = ({ portions }: OrderCopy): boolean =>
  portions.some((portion) => leftOf(portion) > 0);

/** Of an order without dishes only what keeps them from coming back is remembered. */
export const whatStays = (order: OrderCopy): OrderCopy =>
  hasDishes(order) ? order : { ...EMPTY, portions: order.portions, refunded: order.refunded };

/** Whether both know the same. */
export function isSameCopy(a: OrderCopy, b: OrderCopy): boolean {
  const sorted = ({ portions, refunded, ...rest }: OrderCopy) => ({
    ...rest,
    refunded: refunded.toSorted(),
    portions: portions.toSorted((x, y) => (x.id < y.id ? -1 : 1)),
  });
  // What one of them has forgotten of an order that is over, the other can't tell it anew.
  const isForgotten = !a.head || !b.head;
  const [one, other] = isForgotten ? [whatStays(a), whatStays(b)] : [a, b];
  return canonicalText(sorted(one)) === canonicalText(sorted(other));
}
