import { isObject } from '../../platform/isObject';
import type { Especes } from '../tiroir/classerPaiementEspeces';
import type { Passage } from '../tiroir/passages';
import { EMPTY, type OrderCopy, type Portion, SETTINGS, type Setting, settled } from './joinCopies';
import { type Cuisine, joinedFromWire } from './kitchenOnWire';
import type { Suivi } from './memory';
import { textIn } from './textIn';

const isAmount = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value);
const isCount = (value: unknown): value is number => Number.isSafeInteger(value) && (value as number) >= 0;
const isSetting = (value: unknown): value is Setting<unknown> => isObject(value) && isCount(value.count);

function readPortion(value: unknown): Portion[] {
  if (!isObject(value) || !textIn(value.id) || !isAmount(value.quantity) || !isAmount(value.gone)) return [];
  const { dish, told } = value;
  const isWhole = isSetting(dish) && isObject(dish.value) && Array.isArray(dish.value.sousArticles);
  // What stands on no line can only be gone.
  if (!isWhole) return [settled({ ...(value as Portion), gone: value.quantity })];
  const isKnown = isSetting(told) && isObject(told.value) && isAmount(told.value.quantity);
  const { told: _told, ...portion } = value as Portion;
  return [isKnown ? (value as Portion) : portion];
}

function readKnown(value: unknown): Pick<Portion, 'course' | 'off' | 'from' | 'uses'> {
  if (!isObject(value)) return {};
  const uses = Object.entries(isObject(value.uses) ? value.uses : {}).filter(
    (entry): entry is [string, number] => isAmount(entry[1]) && entry[1] >= 0,
  );
  const { course, off } = value;
  const isCourse = isSetting(course) && isObject(course.value) && isCount(course.value.niveau);
  const from = textIn(value.from);
  return {
    ...(isCourse && { course: course as Portion['course'] }),
    ...(isAmount(off) && off > 0 && { off }),
    ...(uses.length > 0 && { uses: Object.fromEntries(uses) }),
    ...(from && { from }),
  };
}

function isPaidDish(value: unknown): boolean {
  if (!isSetting(value) || !isObject(value.value)) return false;
  const { dish, quantity } = value.value;
  return (
    isAmount(quantity) && isObject(dish) && isCount(dish.niveauSuite) && Array.isArray(dish.sousArticles)
  );
}

/** Older registers don't send it. */
function readCuisine(value: unknown): Cuisine {
  const { portions, paidDishes } = isObject(value) ? value : {};
  const paid = Object.entries(isObject(paidDishes) ? paidDishes : {}).filter(([, entry]) =>
    isPaidDish(entry),
  );
  return {
    portions: Object.fromEntries(
      Object.entries(isObject(portions) ? portions : {}).map(([id, known]) => [id, readKnown(known)]),
    ),
    ...(paid.length > 0 && { paidDishes: Object.fromEntries(paid) as Cuisine['paidDishes'] }),
  };
}

function readOrderCopy(value: unknown): OrderCopy | undefined {
  if (!isObject(value) || !Array.isArray(value.portions)) return undefined;
  const settings = isObject(value.settings) ? value.settings : {};
  const courses = isObject(value.courses) ? Object.entries(value.courses) : [];
  return {
    ...EMPTY,
    portions: value.portions.flatMap(readPortion),
    settings: Object.fromEntries(
      SETTINGS.flatMap((name) => {
        const setting = settings[name];
        return isSetting(setting) && Array.isArray(setting.value) ? [[name, setting]] : [];
      }),
    ),
    courses: Object.fromEntries(
      courses.filter(
        (entry): entry is [string, Setting<string | null>] => /^\d+$/.test(entry[0]) && isSetting(entry[1]),
      ),
    ),
    refunded: Array.isArray(value.refunded) ? value.refunded.filter((id) => textIn(id)) : [],
    ...(isSetting(value.toldNote) && { toldNote: value.toldNote as OrderCopy['toldNote'] }),
    ...(isObject(value.head) && { head: value.head }),
  };
}

const isEspeces = (value: unknown): value is Especes =>
  isObject(value) && Boolean(textIn(value.codeDevise)) && isAmount(value.ventes) && isAmount(value.rendus);

function readPassage(value: unknown): Passage[] {
  if (!isObject(value)) return [];
  const [id, orderId, { session, especes }] = [textIn(value.id), textIn(value.orderId), value];
  const isWhole = typeof session === 'string' && Array.isArray(especes) && especes.every(isEspeces);
  return id && orderId && isWhole ? [{ id, orderId, session, especes }] : [];
}

/** What a frame carries of a ticket beside its record; null when it comes from a register that knows of no copies. */
export function readSuivi(value: unknown): Suivi | null {
  if (!isObject(value)) return null;
  const order = readOrderCopy(value.order);
  const [orderId, formerId] = [textIn(value.orderId), textIn(value.formerId)];
  const payments = isObject(value.payments) ? Object.entries(value.payments) : [];
  return {
    ...(order && { order: joinedFromWire(order, readCuisine(value.cuisine)) }),
    ...(orderId && { orderId }),
    ...(formerId && { formerId }),
    cancellations: isCount(value.cancellations) ? value.cancellations : 0,
    payments: Object.fromEntries(payments.filter((entry): entry is [string, number] => isCount(entry[1]))),
    passages: Array.isArray(value.passages) ? value.passages.flatMap(readPassage) : [],
  };
}
