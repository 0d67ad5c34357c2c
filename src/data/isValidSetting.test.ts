/*
 * Checks a table of settings, each row a key, a value and whether an operator may enter it, among
 * them null and a key without a rule.
 */
import { expect, test } from 'vitest';
import { isValidSetting } from './isValidSetting';

// The scanned code has digits only but lies above the largest safe integer, about 9.007e15, so it
// fails. "CHE-123 TVA" fails because a suffix is taken only after three full groups of digits.
test.each([
  ['nom_entreprise', ' ', false],
  ['nom_entreprise', 'Café', true],
  ['code_caisse', ' 12 ', true],
  ['code_caisse', '1a', false],
  // Something that was scanned: no sale could be stored under it.
  ['code_caisse', '76100957980017610095', false],
  ['code_caisse', null, false],
  ['email_entreprise', '', true],
  ['email_entreprise', 'a@b.ch', true],
  ['email_entreprise', 'a@b', false],
  ['email_entreprise', ' a@b.ch', false],
  ['telephone_entreprise', '+41 (0)21-555', true],
  ['telephone_entreprise', '03.55.50.12.21', true],
  ['telephone_entreprise', '021/555', false],
  ['pays', ' fr ', true],
  ['pays', 'FRA', false],
  ['numero_tva', 'CHE-123.456.789', true],
  ['numero_tva', 'che-123', false],
  ['numero_tva', 'CHE-123.456.789 MWST', true],
  ['numero_tva', 'CHE-123 TVA', false],
  ['numero_tva', 'FR40303265045', true],
  ['numero_tva', 'FR 40 303 265 045', true],
  ['numero_tva', 'FR4030326504', false],
  ['numero_tva', null, true],
  ['anything', '', true],
])('%s "%s": %s', (cle, valeur, valid) => {
  expect(isValidSetting(cle, valeur)).toBe(valid);
});
