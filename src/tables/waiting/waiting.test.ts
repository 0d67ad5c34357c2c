/*
 * Pins where a waiting order's time changes its unit and colour, and how wide its card gets.
 */
import { expect, test } from 'vitest';
import { getElapsedParts } from '../getElapsedParts';
import { getUrgencyColor } from '../getUrgencyColor';
import { getCardWidth, getNumColumns } from './cardGrid';

const [GREEN, ORANGE, RED] = ['#34C759', '#FF9500', '#FF3B30'];

test.each([
  [-5, 0, 's', GREEN],
  [59, 59, 's', GREEN],
  [60, 1, 'min', GREEN],
  [11 * 60 - 1, 10, 'min', GREEN],
  [11 * 60, 11, 'min', ORANGE],
  [21 * 60, 21, 'min', RED],
  [3599, 59, 'min', RED],
  [3600, 1, 'h', RED],
  [86_400, 1, 'd', RED],
])('left alone for %i s: %i %s, %s', (seconds, value, unit, color) => {
  expect(getElapsedParts(seconds * 1000)).toEqual({ value, unit });
  expect(getUrgencyColor(seconds * 1000)).toBe(color);
});

// 510 / 170 gives 3 columns; less 8 of margin each, 486 / 3 = 162, less 0.5 is 161.5. At 339 the
// one column that fits is raised to 2.
test.each([
  [339, 2, 161],
  [510, 3, 161.5],
  [1000, 5, 191.5],
])('%i wide: %i columns of %d', (width, columns, card) => {
  expect(getNumColumns(width)).toBe(columns);
  expect(getCardWidth(width, columns)).toBe(card);
});
