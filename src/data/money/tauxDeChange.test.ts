/*
 * Checks how rates kept per unit of the base become the worth of one unit in the default currency.
 */
import { expect, test } from 'vitest';
import { tauxSelonCours } from './tauxDeChange';

/**
 * One franc buys 1.06 euros, so a euro is worth 1 / 1.06, rounded to 0.94. The infinite rate
 * passes as a positive number, but 1 / Infinity is 0, which gives null.
 */
const ofFrancs = {
  lastUpdated: '2025-03-01T08:00:00.000Z',
  source: '',
  base: 'CHF',
  chf: 1,
  eur: 1.06,
  jpy: 167.3,
  huf: 421,
  kwd: 0.34,
  usd: 0,
  gbp: -1,
  sek: Number.POSITIVE_INFINITY,
};

test.each([
  ['EUR', 'CHF', 0.94],
  ['KWD', 'CHF', 2.94],
  ['JPY', 'CHF', 0.005977],
  ['HUF', 'CHF', 0.002375],
  ['CHF', 'CHF', 1],
  // The default currency was changed while the rates were fetched.
  ['CHF', 'EUR', 1.06],
  ['EUR', 'EUR', 1],
  // Nothing usable.
  ['USD', 'CHF', null],
  ['GBP', 'CHF', null],
  ['SEK', 'CHF', null],
  ['NOK', 'CHF', null],
  ['CHF', 'NOK', null],
])('one %s in %s is %s', (code, defaut, taux) => {
  expect(tauxSelonCours(ofFrancs, code, defaut)).toBe(taux);
});
