import { sha256 } from '@noble/hashes/sha2.js';
import { utf8ToBytes } from '@noble/hashes/utils.js';
import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { daysLater } from '../../data/dates/days';
import { twoDigits } from '../../data/dates/twoDigits';
import { RealmService } from '../../data/RealmService';
import { atLeast, below, both } from '../../data/store/conditions';
import { nextTurn } from '../../platform/time/nextTurn';
import { momentOf } from '../../tickets/copies/isSameSale';

const DAYS = 60;
const AT_ONCE = 500;
const HOUR_MS = 3_600_000;

/** How many sales a register holds of a day, and one sum over their names, whatever order they came in. */
export type Sum = readonly [count: number, sum: number];

type Held = {
  readonly id: string;
  /** Two sales of one order may bear its id, each at the register that made it, and even one number. */
  readonly name: string;
};

const textOfDay = (day: Date) =>
  [day.getFullYear(), twoDigits(day.getMonth() + 1), twoDigits(day.getDate())].join('-');

/** The accounting days that registers compare, as texts that can be sorted. Another clock may be a day ahead. */
export function comparedDays(now = new Date()): string[] {
  const today = AccountingDateService.getAccountingDate(now);
  return Array.from({ length: DAYS + 1 }, (_, at) => textOfDay(daysLater(today, at + 1 - DAYS)));
}

/** By the hours in which sales are made: a whole day of a large house would keep a tap waiting. */
function* piecesOf(from: Date) {
  const hours = Array.from({ length: 16 }, (_, at) => new Date(from.getTime() + at * 2 * HOUR_MS));
  yield below(hours[0]!);
  for (const [at, hour] of hours.entries()) {
    const next = hours[at + 1];
    yield next ? both(atLeast(hour), below(next)) : atLeast(hour);
  }
}

/** The sales of an accounting day, read in small steps, between which taps have their turn. */
export async function salesOfDay(day: string): Promise<Held[]> {
  const [year = 0, month = 1, date = 1] = day.split('-').map(Number);
  const [from, to] = [new Date(year, month - 1, date), new Date(year, month - 1, date + 1)];
  const sales: Held[] = [];
  for (const dateCreation of piecesOf(from)) {
    await nextTurn();
    const found = RealmService.getReadable()
      .all('Ticket')
      .where({ dateComptable: both(atLeast(from), below(to)), dateCreation, termine: 1 });
    for (const sale of found)
      sales.push({ id: sale.id, name: `${sale.id} ${sale.numero} ${momentOf(sale.dateCreation)}` });
  }
  return sales;
}

export async function sumOfDay(day: string): Promise<Sum> {
  const names = (await salesOfDay(day)).map(({ name }) => name).sort();
  // One for all of them: each makes buffers, for which the browser would stop and clear its memory in between.
  const hash = sha256.create();
  for (let from = 0; from < names.length; from += AT_ONCE) {
    await nextTurn();
    hash.update(utf8ToBytes(`${names.slice(from, from + AT_ONCE).join('\n')}\n`));
  }
  const digest = new DataView(hash.digest().buffer);
  return [names.length, digest.getUint32(0) * 2 ** 16 + digest.getUint16(4)];
}
