/*
 * Turns the untyped `suivi` value of a frame into a typed Suivi, dropping or defaulting what has
 * the wrong shape. readSuivi is the entry: it reads the order through the ORDER table and what the
 * kitchen notes through CUISINE and PORTION, and joinedFromWire makes one copy of both. Each table
 * pairs a member with its reader, and readMembers runs them. List readers give an empty array for
 * an entry that they turn down, so that flatMap leaves it out and keeps its neighbours.
 */
import { isObject } from '../../platform/isObject';
import type { Especes } from '../tiroir/classerPaiementEspeces';
import type { Passage } from '../tiroir/passages';
import {
  EMPTY,
  ORDER_SETTINGS,
  type OrderCopy,
  type PaidDish,
  type Portion,
  type Setting,
  settled,
} from './joinCopies';
import type { Suivi } from './notes';
import {
  type Cuisine,
  type FormerOrder,
  joinedFromWire,
  type NewOfOrder,
  type NewOfPortion,
} from './orderOnWire';
import { textIn } from './textIn';

/**
 * NaN and Infinity are numbers to typeof, and one of them would spoil every sum that it enters.
 */
const isAmount = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value);
const isCount = (value: unknown): value is number => Number.isSafeInteger(value) && (value as number) >= 0;
/**
 * Only the count is checked here; whoever uses the setting must check its value.
 */
const isSetting = (value: unknown): value is Setting<unknown> => isObject(value) && isCount(value.count);
/** Registers that don't note it leave it out. */
const areStations = (value: unknown) => value === undefined || (Array.isArray(value) && value.every(textIn));

function readPortion(value: unknown): Portion[] {
  if (!isObject(value) || !textIn(value.id) || !isAmount(value.quantity) || !isAmount(value.gone)) return [];
  const { dish, told } = value;
  // Without a readable dish the portion is kept, but with nothing left: a quantity of 3 with 1
  // gone is passed on with 3 gone.
  const isWhole = isSetting(dish) && isObject(dish.value) && Array.isArray(dish.value.sousArticles);
  // What stands on no line can only be gone.
  if (!isWhole) return [settled({ ...(value as Portion), gone: value.quantity })];
  // An unreadable `told` costs the portion only that member, not its place in the order.
  const isKnown = isSetting(told) && isObject(told.value) && isAmount(told.value.quantity);
  const { told: _told, ...portion } = value as Portion;
  return [isKnown ? (value as Portion) : portion];
}

/** Reads each member that a frame may carry, and gives undefined for what it can't be. */
type Reads<T> = { readonly [Name in keyof T]-?: (value: unknown) => T[Name] | undefined };

function readMembers<T extends object>(reads: Reads<T>, value: unknown): Partial<T> {
  if (!isObject(value)) return {};
  const read: Partial<T> = {};
  // Goes by the names in the table, not by those in the frame, so members that nobody reads here
  // are dropped.
  for (const name of Object.keys(reads) as (keyof T)[]) {
    const member = reads[name](value[name as string]);
    // An undefined member must stay absent: readOrderCopy spreads the result over EMPTY, and a
    // present undefined would wipe out the default.
    if (member !== undefined) read[name] = member;
  }
  return read;
}

const entriesIn = (value: unknown) => Object.entries(isObject(value) ? value : {});
/** What these entries make; nothing if there is none. */
const whole = <T>(entries: readonly (readonly [string, T])[]) =>
  entries.length > 0 ? Object.fromEntries(entries) : undefined;

const PORTION: Reads<NewOfPortion> = {
  course: (value) =>
    isSetting(value) &&
    isObject(value.value) &&
    isCount(value.value.niveau) &&
    areStations(value.value.centres)
      ? (value as Portion['course'])
      : undefined,
  off: (value) => (isAmount(value) && value > 0 ? value : undefined),
  // Bad entries go one by one: 2 and -1 leave the 2, while -1 alone leaves no member at all. Zero
  // is kept.
  uses: (value) =>
    whole(entriesIn(value).filter((entry): entry is [string, number] => isAmount(entry[1]) && entry[1] >= 0)),
  from: (value) => textIn(value) || undefined,
};

function isPaidDish(value: unknown): value is Setting<PaidDish> {
  if (!isSetting(value) || !isObject(value.value)) return false;
  const { dish, quantity, centres } = value.value;
  return (
    isAmount(quantity) &&
    isObject(dish) &&
    isCount(dish.niveauSuite) &&
    Array.isArray(dish.sousArticles) &&
    areStations(centres)
  );
}

/** Older registers don't send it. */
const CUISINE: Reads<NewOfOrder> = {
  paidDishes: (value) =>
    whole(entriesIn(value).filter((entry): entry is [string, Setting<PaidDish>] => isPaidDish(entry[1]))),
};

function readCuisine(value: unknown): Cuisine {
  const portions = entriesIn(isObject(value) ? value.portions : {});
  return {
    ...readMembers(CUISINE, value),
    portions: Object.fromEntries(portions.map(([id, known]) => [id, readMembers(PORTION, known)])),
  };
}

const ORDER: Reads<FormerOrder> = {
  portions: (value) => (Array.isArray(value) ? value.flatMap(readPortion) : undefined),
  // Anything unreadable gives an empty object. Each value must be an array, since writeSettings
  // puts its items into ticket fields by their place.
  settings: (value) =>
    Object.fromEntries(
      ORDER_SETTINGS.flatMap((name) => {
        const setting = isObject(value) && value[name];
        return isSetting(setting) && Array.isArray(setting.value) ? [[name, setting]] : [];
      }),
    ),
  // Levels are keys of digits only: "2" is kept, "2a" is dropped.
  courses: (value) =>
    Object.fromEntries(
      entriesIn(value).filter(
        (entry): entry is [string, Setting<string | null>] => /^\d+$/.test(entry[0]) && isSetting(entry[1]),
      ),
    ),
  refunded: (value) => (Array.isArray(value) ? value.filter((id) => textIn(id)) : undefined),
  toldNote: (value) => (isSetting(value) ? (value as OrderCopy['toldNote']) : undefined),
  head: (value) => (isObject(value) ? value : undefined),
};

function readOrderCopy(value: unknown): OrderCopy | undefined {
  const order = readMembers(ORDER, value);
  // Portions are the one member that an order can't do without. An empty list still counts as an
  // order; no list means none, whatever else was readable.
  return order.portions && { ...EMPTY, ...order };
}

const isEspeces = (value: unknown): value is Especes =>
  isObject(value) && Boolean(textIn(value.codeDevise)) && isAmount(value.ventes) && isAmount(value.rendus);

function readPassage(value: unknown): Passage[] {
  if (!isObject(value)) return [];
  const [id, orderId, { session, especes }] = [textIn(value.id), textIn(value.orderId), value];
  // One bad entry in `especes` drops the whole passage, rather than keeping a part of its money.
  // An empty list passes, and so does an empty session, unlike an empty id.
  const isWhole = typeof session === 'string' && Array.isArray(especes) && especes.every(isEspeces);
  return id && orderId && isWhole ? [{ id, orderId, session, especes }] : [];
}

/** What a frame carries of a ticket beside its record; null when it comes from a register that knows of no copies. */
export function readSuivi(value: unknown): Suivi | null {
  // Even an empty object gives a Suivi. The difference matters to receiveTicket, which lets
  // takeOver handle the ticket on null.
  if (!isObject(value)) return null;
  const order = readOrderCopy(value.order);
  const [orderId, formerId] = [textIn(value.orderId), textIn(value.formerId)];
  const payments = isObject(value.payments) ? Object.entries(value.payments) : [];
  // Empty ids are left out, so that `??` in the callers falls through to the next id.
  return {
    ...(order && { order: joinedFromWire(order, readCuisine(value.cuisine)) }),
    ...(orderId && { orderId }),
    ...(formerId && { formerId }),
    cancellations: isCount(value.cancellations) ? value.cancellations : 0,
    payments: Object.fromEntries(payments.filter((entry): entry is [string, number] => isCount(entry[1]))),
    passages: Array.isArray(value.passages) ? value.passages.flatMap(readPassage) : [],
  };
}
