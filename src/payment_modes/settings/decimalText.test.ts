/*
 * Pins how typed and pasted numbers are read, among them half-typed ones that must stay as they
 * are.
 */
import { expect, test } from 'vitest';
import { decimalText } from './decimalText';

test.each([
  ['0,95', '0.95'],
  ['1,2.3', '1.23'],
  ['1,200.50', '1200.5'],
  ['1.200,50 CHF', '1200.5'],
  ['1.200,', '1.200'],
  ['-5 %', '5'],
  ['.', '.'],
  ['12', '12'],
])('typed "%s" reads "%s"', (typed, shown) => {
  expect(decimalText(typed)).toBe(shown);
});
