/*
 * Checks the computed spans, labels and preceding periods, and the steps of the reference date,
 * against a clock stopped at 03:00 on 10 March 2025. At that hour the business day is still 9
 * March, because the expected days run from 05:00 to 04:59. The tests share one register, opened
 * before them and closed after.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { computeReportPeriod } from './computeReportPeriod';
import type { ReportPeriodType } from './ReportPeriod';
import { shiftReferenceDate } from './shiftReferenceDate';

let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
  // Only Date is faked, so real timers still run for asynchronous work. The labels "Aujourd'hui"
  // and "Hier" in the first rows depend on this moment.
  vi.useFakeTimers({ now: new Date('2025-03-10T03:00'), toFake: ['Date'] });
});
afterAll(async () => {
  vi.useRealTimers();
  await register.close();
});

/** The first and the last moment, the latter without the seconds that all have. */
const ends = ({ startDate, endDate }: { startDate: Date; endDate: Date }) => {
  // A last moment ends in 59.999 seconds, which is 59,999 ms into its minute. It is checked here
  // because the text below is cut after the minutes.
  expect(endDate.getTime() % 60_000).toBe(59_999);
  return [startDate, endDate].map((date) => date.toLocaleString('sv').slice(0, 16)).join(' … ');
};

// Each row gives type, reference date, label and span, then label and span of the period before.
// The month row starts from the 31st on purpose: a plain step back would land on 31 February and
// roll over into March.
test.each<[ReportPeriodType, string, string, string, string, string]>([
  [
    'day',
    '2025-03-10T03:00',
    "Aujourd'hui (09/03/2025)",
    '2025-03-09 05:00 … 2025-03-10 04:59',
    'Hier (08/03/2025)',
    '2025-03-08 05:00 … 2025-03-09 04:59',
  ],
  [
    'day',
    '2025-03-08T14:00',
    'Hier (08/03/2025)',
    '2025-03-08 05:00 … 2025-03-09 04:59',
    'vendredi 07 mars 2025',
    '2025-03-07 05:00 … 2025-03-08 04:59',
  ],
  [
    'week',
    '2025-03-09T12:00',
    '03/03/2025 - 09/03/2025',
    '2025-03-03 00:00 … 2025-03-09 23:59',
    '24/02/2025 - 02/03/2025',
    '2025-02-24 00:00 … 2025-03-02 23:59',
  ],
  [
    'month',
    '2024-03-31T12:00',
    'mars 2024',
    '2024-03-01 00:00 … 2024-03-31 23:59',
    'février 2024',
    '2024-02-01 00:00 … 2024-02-29 23:59',
  ],
  [
    'year',
    '2025-03-10T12:00',
    '2025',
    '2025-01-01 00:00 … 2025-12-31 23:59',
    '2024',
    '2024-01-01 00:00 … 2024-12-31 23:59',
  ],
])('a %s around %s', (periodType, reference, label, span, labelBefore, spanBefore) => {
  const now = new Date();
  // The type requires a range, but these period types don't read it.
  const customRange = { startDate: now, endDate: now };
  const period = computeReportPeriod({ periodType, referenceDate: new Date(reference), customRange });
  expect([period.label, ends(period)]).toEqual([label, span]);
  expect([period.previous.label, ends(period.previous)]).toEqual([labelBefore, spanBefore]);
});

// The clock goes forward on 30 March.
test.each([
  ['2025-03-01', '2025-03-15', '2025-02-14 00:00 … 2025-02-28 23:59'],
  ['2025-03-28', '2025-03-31', '2025-03-24 00:00 … 2025-03-27 23:59'],
  ['2025-03-31', '2025-04-01', '2025-03-29 00:00 … 2025-03-30 23:59'],
  ['2025-03-10', '2025-03-10', '2025-03-09 00:00 … 2025-03-09 23:59'],
])('before %s to %s comes the same number of whole days', (first, last, before) => {
  // The hours are there to be dropped. In the one-day row the start at 10:00 even comes after the
  // end at 09:00, and the result is still one whole day.
  const customRange = { startDate: new Date(`${first}T10:00`), endDate: new Date(`${last}T09:00`) };
  const period = computeReportPeriod({ periodType: 'custom', referenceDate: new Date(), customRange });
  expect(ends(period)).toBe(`${first} 00:00 … ${last} 23:59`);
  expect(ends(period.previous)).toBe(before);
});

// From 29 February 2024 a year ahead gives 1 February 2025, since keeping the 29th would roll over
// into March. A custom date stays where it is.
test.each<[ReportPeriodType, string, number, string]>([
  ['day', '2025-03-31T02:30', -1, '2025-03-30T02:30'],
  ['month', '2025-03-31T12:00', -1, '2025-02-01T00:00'],
  ['year', '2024-02-29T12:00', 1, '2025-02-01T00:00'],
  ['custom', '2025-03-10T12:00', 1, '2025-03-10T12:00'],
])('a step by a %s', (periodType, date, count, moved) => {
  expect(shiftReferenceDate(periodType, new Date(date), count)).toEqual(new Date(moved));
});
