/*
 * Checks timeElapsed around the first minute, just below the hour and in the larger units; a
 * negative time counts as under a minute.
 */
import { expect, test } from 'vitest';
import { timeElapsed } from './timeElapsed';

test.each([
  [59, { unit: 'lessThanOneMin' }],
  [60, { count: 1, unit: 'minutes' }],
  [3599, { count: 59, unit: 'minutes' }],
  [7300, { count: 2, unit: 'hours' }],
  [2 * 86400, { count: 2, unit: 'days' }],
  [-5, { unit: 'lessThanOneMin' }],
])('%i s', (seconds, expected) => {
  expect(timeElapsed(seconds * 1000)).toMatchObject(expected);
});
