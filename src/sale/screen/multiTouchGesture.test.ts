/*
 * Tries both sides of the limits: two fingers switch tabs at 11 but not at 10, four at 81 but not
 * at 80.
 */
import { expect, test } from 'vitest';
import { multiTouchGesture } from './multiTouchGesture';

// In the case 9, -15 the direction passes, as 15 is under 18, but the movement is too small.
test.each([
  ['two fingers to the side', 11, 0, 2, 'switchTab'],
  ['two fingers, hardly', 10, 0, 2, null],
  ['four fingers to the side', -81, 0, 4, 'switchTab'],
  ['four fingers, not far enough', 80, 0, 4, null],
  ['four fingers up and aside', 40, -60, 4, 'save'],
  ['four fingers straight up', 10, -60, 4, null],
  ['two fingers up and aside', 9, -15, 2, null],
  ['three fingers', 200, 0, 3, null],
])('%s', (_, dx, dy, touches, expected) => {
  expect(multiTouchGesture({ dx, dy, touches })).toBe(expected);
});
