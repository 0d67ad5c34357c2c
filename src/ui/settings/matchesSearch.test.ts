/*
 * Checks the search case by case: accents, letter case, spaces around the typed text, null texts
 * and an empty search.
 */
import { expect, test } from 'vitest';
import { matchesSearch } from './matchesSearch';

test.each([
  ['elodie', ['Dupont Élodie'], true],
  ['ÉLO', ['elodie'], true],
  ['dupont el', ['Dupont Élodie'], true],
  ['el ', [null, 'Élodie'], true],
  ['', [null], true],
  ['elodia', ['Élodie', 'Dupont'], false],
])('"%s" in %j: %s', (search, texts, found) => {
  expect(matchesSearch(search, ...texts)).toBe(found);
});
