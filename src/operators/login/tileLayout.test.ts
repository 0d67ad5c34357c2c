/*
 * Checks tile widths on both sides of a column's limit: 500 wide fits three, (500 - 20) / 3 = 160,
 * while 499 fits two.
 */
import { expect, test } from 'vitest';
import { tileLayout } from './tileLayout';

test.each([
  [840, true, 4, 202.5],
  [500, true, 3, 160],
  [499, true, 2, 244.5],
  [360, false, 2, 176],
  [287, false, 1, 287],
  [100, false, 1, 100],
])('in %s (wide: %s) %s tiles share the row', (available, isWide, columns, expected) => {
  // Never null here, as each width in the table is above 0.
  const { width, gap } = tileLayout(available, isWide)!;
  expect(width).toBe(expected);
  expect(columns * width + (columns - 1) * gap).toBe(available);
});

test('without room there are none', () => {
  expect(tileLayout(0, true)).toBeNull();
});
