/*
 * Pins down the natural order of table codes, including blanks, accents, case and leading zeros.
 */
import { expect, test } from 'vitest';
import { comparerCodesNaturellement, trierCodesNaturellement } from './codes';

test('tables stand in the order in which people count them', () => {
  const codes = ['T10', 'T2', 't1', 'Bar', '2', null, '  ', 'T1', 'A', 'A1', 'T01', '10a', '9b', 'à'];
  expect(trierCodesNaturellement(codes)).toEqual(
    // Those that read the same keep their order.
    ['2', '9b', '10a', 'A', 'à', 'A1', 'Bar', 't1', 'T1', 'T01', 'T2', 'T10'],
  );
  // T equals t and 1 equals 01, so neither code comes first.
  expect(comparerCodesNaturellement('T1', 't01')).toBe(0);
  expect(comparerCodesNaturellement('', 'A')).toBeLessThan(0);
});
