/*
 * Pins how colour texts of several forms are read, turned into CSS colours and given black or
 * white ink.
 */
import { expect, test } from 'vitest';
import {
  addOpacity,
  getLuminance,
  getTextColor,
  hexToRgba,
  isValidHexColor,
  normalizeHexColor,
} from './tileColors';

test('colours are made from stored texts, whatever their form', () => {
  expect(['', null, '2D4469', '#fff'].map(normalizeHexColor)).toEqual([
    '#2D4469',
    '#2D4469',
    '#2D4469',
    '#fff',
  ]);
  // The short form doubles each digit, so "#fc0" reads as ff, cc, 00. A colour name passes through
  // untouched.
  expect([hexToRgba('#FFCC00', 0.3), hexToRgba('#fc0', 0.3), hexToRgba('red')]).toEqual([
    'rgba(255, 204, 0, 0.3)',
    'rgba(255, 204, 0, 0.3)',
    'red',
  ]);
  // 0.3 × 255 = 76.5 rounds to 77, which is 4d; the default 0.1 gives 26, which is 1a.
  expect([addOpacity('#1968F1', 0.3), addOpacity('#fc0')]).toEqual(['#1968F14d', '#ffcc001a']);
  expect(getLuminance('#2D446980')).toBe(getLuminance('#2D4469'));
  expect(['#abc', '#A1B2C3', 'A1B2C3', '#A1B2C3D4', 7].map(isValidHexColor)).toEqual([
    true,
    true,
    false,
    false,
    false,
  ]);
});

// "#AF52DE" lies just under the limit at about 0.49. "red" counts as exactly 0.5, which isn't
// above it, and so gets white.
test.each([
  ['#000000', ['#00C7BE', '#34C759', '#FFCC00', '#A2845E']],
  ['#FFFFFF', ['#2D4469', '#AF52DE', '#FF2D55', 'red']],
])('%s is read on %s', (ink, backgrounds) => {
  expect(backgrounds.map(getTextColor)).toEqual(backgrounds.map(() => ink));
});
