/*
 * Checks the two halves of the discount arithmetic: which keys an entry accepts, and what a
 * finished entry takes off.
 */
import { expect, test } from 'vitest';
import { clampDiscountInput, computeDiscount, type DiscountType } from './discountArithmetic';

// Keys are fed in one by one, and a refused key leaves the entry as it was: 12.36 off 12.35 stops
// at "12.3", and a second point is skipped.
test.each<[DiscountType, number, string, string]>([
  ['percent', 5, '101', '10'],
  ['percent', 5, '100.05', '100.0'],
  ['percent', 5, '2.5.55', '2.555'],
  ['percent', 5, '10C05', '05'],
  ['amount', 12.35, '12.36', '12.3'],
  ['amount', 12.35, '12.35', '12.35'],
  ['amount', 0, '.05', '.0'],
  ['amount', -5, '0', ''],
])('a %s of %d never takes off more than all: %s', (type, base, keys, entry) => {
  expect([...keys].reduce((now, key) => clampDiscountInput(now, key, type, base), '')).toBe(entry);
});

// The total is rounded first and the shown discount follows from it: 7.80 - 5.25 = 2.55.
test.each<[DiscountType, string, number, number, [number, number, number]]>([
  ['percent', '33', 7.8, 0.05, [2.574, 5.25, 2.55]],
  ['percent', '33', 7.8, 0.01, [2.574, 5.23, 2.57]],
  ['amount', '3.33', 9.9, 0.05, [3.33, 6.55, 3.35]],
  ['percent', '100.', 7.8, 0.05, [7.8, 0, 7.8]],
  ['percent', '50', 0.15, 0.05, [0.075, 0.1, 0.05]],
  ['amount', '20', 12, 0.05, [20, 0, 12]],
  ['percent', '10', -12, 0.05, [0, -12, 0]],
])('%s %s of %d, rounded to %d', (type, entry, base, step, [discountAmount, newTotal, adjustedDiscount]) => {
  expect(computeDiscount(entry, type, base, step)).toEqual({ discountAmount, newTotal, adjustedDiscount });
});
