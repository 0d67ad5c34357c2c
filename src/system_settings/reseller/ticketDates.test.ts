/*
 * Checks that moving tickets changes the right sales and keeps their time of day, and that numbers
 * are read from the start of a text. Expected instants are written in UTC, while the move reckons
 * in local time, so they hold where February is UTC+1 and April UTC+2.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { RealmService } from '../../data/RealmService';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { sellVente } from '../../testing/sellVente';
import { countTickets, extractSequenceNumber, moveTickets, readNumber } from './ticketDates';

let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
});
afterAll(() => register.close());

const at = (text: string) => new Date(text);
/**
 * Creation, accounting day, then payments, in that order. A sale without an accounting day gives
 * undefined there.
 */
const datesOf = (id: string) => {
  const { dateCreation, dateComptable, paiements } = RealmService.getRealm().find('Ticket', id)!;
  return [dateCreation, dateComptable, ...paiements.map(({ date }) => date)].map((date) =>
    date?.toISOString(),
  );
};

test('an evening moves as a whole to the chosen business day, on all registers', () => {
  const evening = sellVente({
    numero: '01-0040',
    codecaisse: 1,
    dateCreation: at('2025-02-28T20:15:30.000Z'),
    dateComptable: at('2025-02-27T23:00:00.000Z'),
    paiements: [{ montant: 5, date: at('2025-02-28T20:15:00.000Z') }],
  });
  const night = sellVente({
    numero: '02-0041',
    codecaisse: 2,
    dateCreation: at('2025-02-28T23:20:00.000Z'),
    paiements: [{ montant: 5, date: at('2025-02-28T23:19:00.000Z') }],
  });
  // Each misses the range for its own reason: 42 lies past the end, codecaisse 0 marks an order on
  // hold, and "40" has no register prefix.
  const others = [
    sellVente({ numero: '01-0042', dateCreation: at('2025-02-28T23:30:00.000Z') }),
    sellVente({ numero: '01-0041', codecaisse: 0, dateCreation: at('2025-02-28T23:30:00.000Z') }),
    sellVente({ numero: '40', dateCreation: at('2025-02-28T23:30:00.000Z') }),
  ];
  const before = others.map(datesOf);
  const range = { start: 40, end: 41 };
  expect(countTickets(range)).toBe(2);

  const realm = RealmService.getRealm();
  expect(realm.write(() => moveTickets(range, new Date(2025, 3, 3, 16, 45)))).toEqual({
    tickets: 2,
    payments: 2,
  });
  // Local midnight of 3 April. The sale of 00:20 local time keeps this business day too, though
  // its own date becomes 4 April, 00:20.
  const businessDay = '2025-04-02T22:00:00.000Z';
  expect(datesOf(evening)).toEqual(['2025-04-03T19:15:30.000Z', businessDay, '2025-04-03T19:15:00.000Z']);
  expect(datesOf(night)).toEqual(['2025-04-03T22:20:00.000Z', businessDay, '2025-04-03T22:19:00.000Z']);
  expect(others.map(datesOf)).toEqual(before);
});

test.each([
  [' +12 ', 12],
  ['0040x', 40],
  ['x40', null],
  ['', null],
])('%j begins with the number %j', (text, number) => {
  expect(readNumber(text)).toBe(number);
  expect(extractSequenceNumber(`01-${text}`)).toBe(number);
});
