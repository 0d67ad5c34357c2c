/*
 * Replays key presses through the quantity and price entries, without any screen. Each row gives
 * the keys and the text they must leave; price rows also give the number read from it.
 */
import { expect, test } from 'vitest';
import type { Touche } from '../../ui/keypad/touches';
import { emptyPrice, priceAfterKey, priceOf } from './priceEntry';
import { proposeQuantity, quantityAfterKey } from './quantityEntry';

// 1, 2, 3 would spell 123 and is cut to 99. Deleting the 8 leaves nothing, so 1 is proposed again
// and the 4 replaces it, giving "4" and not "14".
test.each<[string, number | undefined, Touche[], string]>([
  ['the first digit replaces what was proposed', 3, [2], '2'],
  ['the next ones are added', undefined, [5, 0], '50'],
  ['never more than 99', undefined, [1, 2, 3], '99'],
  ['deleting the last digit proposes 1 again', 8, ['⌫', 4], '4'],
  ['deleting corrects what was proposed', 150, ['⌫'], '15'],
  ['a leading zero is harmless', undefined, [0, 5], '05'],
  ['C starts anew', undefined, [4, 'C', 2], '2'],
])('quantity: %s', (_, initial, keys, texte) => {
  expect(keys.reduce(quantityAfterKey, proposeQuantity(initial)).texte).toBe(texte);
});

// The length limit drops the last digit of 999999.991, and the sign of a refund gets one more
// place. 1234567 is short enough to type but above the largest price, so it gives null.
test.each<[string, boolean, string, string, number | null]>([
  ['an amount', false, '12.5', '12.5', 12.5],
  ['a leading point', false, '.5', '.5', 0.5],
  ['a second point is ignored', false, '1..5', '1.5', 1.5],
  ['nothing', false, '0', '0', null],
  ['only a point', false, '.', '.', null],
  ['the largest', false, '999999.991', '999999.99', 999999.99],
  ['too large', false, '1234567', '1234567', null],
  ['given back', true, '12.5', '-12.5', -12.5],
  ['C keeps the sign', true, '12C', '-', null],
  ['the largest given back', true, '999999.991', '-999999.99', -999999.99],
  ['nothing given back', true, '0', '-0', null],
])('price: %s', (_, isNegative, keys, entry, price) => {
  // Every character stands for one key. Digits come as text here, which makes no difference as
  // priceAfterKey only appends them.
  const typed = [...keys].reduce((now, key) => priceAfterKey(now, key, isNegative), emptyPrice(isNegative));
  expect([typed, priceOf(typed, isNegative)]).toEqual([entry, price]);
});
