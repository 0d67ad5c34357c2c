/*
 * Checks rounding to a step, and whether an amount already lies on its currency's step.
 */
import { expect, test } from 'vitest';
import { respectePasDevise, roundToStep } from './roundToStep';

// Halves go up below zero too: -12.375 is -247.5 steps, which become -247, so -12.35. A step of 0
// or less counts as 0.01.
test.each([
  [12.34, 0.05, 12.35],
  [12.32, 0.05, 12.3],
  [12.375, 0.05, 12.4],
  [-12.375, 0.05, -12.35],
  [0.075, 0.05, 0.1],
  [-1.025, 0.05, -1],
  [1.005, 0.01, 1.01],
  [33.245, 0.01, 33.25],
  [0.7 - 0.175, 0.05, 0.55],
  [2.675, 0.01, 2.68],
  [1.234, 0, 1.23],
  [1.234, -1, 1.23],
])('%d to steps of %d is %d', (valeur, pas, rounded) => {
  expect(roundToStep(valeur, pas)).toBe(rounded);
});

// Codes are compared as written, so 'chf' gets steps of 0.01; an empty amount counts as 0.
test.each([
  [12.35, 'CHF', true],
  [12.33, 'CHF', false],
  [12.33, 'EUR', true],
  [12.33, 'chf', true],
  ['', 'CHF', true],
])('whether %s can be paid in %s: %s', (montant, code, payable) => {
  expect(respectePasDevise(montant, code)).toBe(payable);
});
