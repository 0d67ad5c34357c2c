/*
 * Checks how the keypad's text is read, as a quantity or as the price of an open-price article.
 */
import { expect, test } from 'vitest';
import { prixSaisi, quantiteSaisie } from './keypadEntry';

// 24.90 is a price and so asks for one unit; in 3x24.90 only the part before the x counts.
test.each([
  ['', 1],
  ['0', 1],
  ['x', 1],
  ['24.90', 1],
  ['24,90', 1],
  ['-2', -2],
  ['3x', 3],
  ['3x24.90', 3],
])('"%s" asks for %d', (texte, quantite) => {
  expect(quantiteSaisie(texte)).toBe(quantite);
});

// Only a small x separates: 2X4,50 is read as one number that ends at the X.
test.each([
  ['5', 'ouvert', { quantite: 1, prix: 5 }],
  ['0', 'ouvert', { quantite: 1, prix: 0 }],
  ['2x4,50', 'ouvert', { quantite: 2, prix: 4.5 }],
  ['2x4,50', 'ouvert_negatif', { quantite: 2, prix: -4.5 }],
  ['-5', 'ouvert_negatif', { quantite: 1, prix: -5 }],
  ['2X4,50', 'ouvert', { quantite: 1, prix: 2 }],
  ['', 'ouvert', null],
  ['3x', 'ouvert', null],
  ['x3', 'ouvert', null],
  ['0x3', 'ouvert', null],
])('"%s" prices an article of type %s', (texte, prixType, saisi) => {
  expect(prixSaisi(texte, { prixType })).toEqual(saisi);
});
