/*
 * Checks to which accounting day a moment belongs, where that day begins and ends, and how dates
 * are written. All tests share one register, whose start of day is put back to 05:00 after each of
 * them. Times carry no zone and are therefore local.
 */
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { AccountingDateService } from './AccountingDateService';
import { AccountingDayService } from './AccountingDayService';

/**
 * Taken off their object, so these functions must work without `this`.
 */
const { getAccountingDate, getAccountingPeriodStart, getAccountingPeriodEnd } = AccountingDateService;

let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
});
afterEach(() => AccountingDayService.saveSettings({ hour: 5, minute: 0 }));
afterAll(async () => {
  await register.close();
});

test.each([
  ['2025-03-12T04:59:59.999', '2025-03-11'],
  ['2025-03-12T05:00', '2025-03-12'],
  ['2025-03-01T00:30', '2025-02-28'],
  ['2025-01-01T00:10', '2024-12-31'],
  // The clock goes forward, and back.
  ['2025-03-30T04:59', '2025-03-29'],
  ['2025-10-26T04:59', '2025-10-25'],
])('what is sold at %s counts for %s', (instant, day) => {
  expect(getAccountingDate(new Date(instant))).toEqual(new Date(`${day}T00:00`));
});

test.each(['2025-03-12', '2025-03-29', '2025-03-30', '2025-10-25', '2025-10-26'])(
  'no hour around the day of %s counts twice or not at all',
  (day) => {
    const noon = new Date(`${day}T12:00`);
    const next = new Date(noon);
    // Steps by calendar day and not by 24 hours, which would miss noon when the clock changes.
    next.setDate(next.getDate() + 1);
    expect(getAccountingPeriodStart(noon)).toEqual(new Date(`${day}T05:00`));
    // A period ends one millisecond before the next begins, also where the day has 23 or 25 hours.
    expect(getAccountingPeriodEnd(noon).getTime() + 1).toBe(getAccountingPeriodStart(next).getTime());
  },
);

test('the day starts when the register’s settings say so', async () => {
  await AccountingDayService.saveSettings({ hour: 2, minute: 30 });
  const [before, after] = [new Date('2025-03-12T02:29'), new Date('2025-03-12T02:30')];
  expect(AccountingDateService.isSameAccountingPeriod(before, after)).toBe(false);
  // 02:29 still belongs to the day before, which ends just before 02:30.
  expect(getAccountingPeriodEnd(before)).toEqual(new Date('2025-03-12T02:29:59.999'));
});

test('the days of a range are those met in steps of whole days', () => {
  const days = (from: string, to: string) =>
    AccountingDateService.getAccountingDatesInRange(new Date(from), new Date(to)).map(
      AccountingDateService.formatAccountingDate,
    );
  // Steps start at 03:00 on the 10th, which counts for the 9th. The step to the 13th at 03:00
  // passes the end, so the 11th is the last.
  expect(days('2025-03-10T03:00', '2025-03-12T10:00')).toEqual(['09.03.2025', '10.03.2025', '11.03.2025']);
  expect(days('2025-03-12T10:00', '2025-03-10T03:00')).toEqual([]);
});

test('a date that is none is written in dashes', () => {
  expectConsole('Erreur lors du formatage de la date réelle');
  expect(AccountingDateService.formatRealDate(new Date('2025-01-05T21:07'))).toBe('05.01.2025 21:07');
  expect(AccountingDateService.formatRealDate(new Date('no'))).toBe('--.--.---- --:--');
});
