import { expect, test } from 'vitest';
import { readAmount } from './readAmount';

test.each([
  ['12,50', 12.5],
  ['0,50', 0.5],
  [' 4.50 CHF', 4.5],
  ['-3,20', -3.2],
  ['7', 7],
  ['1,234.50', 1],
  ['CHF 4.50', Number.NaN],
  [',50', Number.NaN],
  ['Infinity', Number.NaN],
  ['', Number.NaN],
])('%j is read as %d', (typed, amount) => {
  expect(readAmount(typed)).toBe(amount);
});
