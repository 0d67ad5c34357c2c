/*
 * Pins down which typed texts count as amounts and which give `NaN`.
 */
import { expect, test } from 'vitest';
import { readAmount } from './readAmount';

// A lone comma separates decimals even before three digits, so '1,125' is 1.125; in '1,200.50' the
// point comes last, which leaves the comma to the thousands.
test.each([
  ['12,50', 12.5],
  ['0,50', 0.5],
  [' 4.50 CHF', 4.5],
  ['-3,20', -3.2],
  ['7', 7],
  ["1'200", 1200],
  ['1’234’567.–', 1_234_567],
  ['1 200', 1200],
  ['1,200.50', 1200.5],
  ['1.200,50 Fr.', 1200.5],
  ['1,125', 1.125],
  ['.5', 0.5],
  [',5', 0.5],
  ['-,50 CHF', -0.5],
  ['2 50', Number.NaN],
  ['2.50 100', Number.NaN],
  ['1.200.500', Number.NaN],
  ['12,5.5', Number.NaN],
  ['CHF 4.50', Number.NaN],
  [',', Number.NaN],
  [',200.50', Number.NaN],
  ['Infinity', Number.NaN],
  ['', Number.NaN],
])('%j is read as %d', (typed, amount) => {
  // `toBe` compares with `Object.is`, so `NaN` matches `NaN`.
  expect(readAmount(typed)).toBe(amount);
});
