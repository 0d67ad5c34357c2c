/*
 * Checks what prixAffiche says for a line: each case lays a few changes over one base line and
 * compares the whole answer, nulls included.
 */
import { expect, test } from 'vitest';
import type { CartItem } from '../../cart/CartItem';
import { prixAffiche } from './prixAffiche';

/**
 * Three units at 12.00, option included, and 10.00 without it. The cast allows the fields that
 * prixAffiche doesn't read to be left out.
 */
const ligne = {
  quantity: 3,
  prixUnitaire: 12,
  prixUnitaireBase: 10,
  total: 36,
  remise: 0,
  article: { id: 'a' },
} as CartItem;
const avecOptions = { id: 'a', sousArticles: [{ libelle: 'FROMAGE', prixUnitaire: 2 }] };

// With options, 3 x 2.00 leaves the article 30.00 of 36.00. With the discount, 32.40 - 6.00 =
// 26.40, which is 8.80 for each of three. A surcharge is a negative discount: 12 + 9 / 3 = 15.
test.each<[string, Partial<CartItem>, ReturnType<typeof prixAffiche>]>([
  ['without options', {}, { montant: 36, unitaire: 12, avantRemise: null, offert: false }],
  [
    'with options, which show their own',
    { article: avecOptions },
    { montant: 30, unitaire: 10, avantRemise: null, offert: false },
  ],
  [
    'shared with its options: two thirds of 16.00 cost what can be paid',
    { article: avecOptions, quantity: 2 / 3, total: 10.65 },
    { montant: 9.32, unitaire: null, avantRemise: null, offert: false },
  ],
  ['one unit', { quantity: 1, total: 12 }, { montant: 12, unitaire: null, avantRemise: null, offert: false }],
  [
    'sold above its price',
    { remise: -9, total: 45 },
    { montant: 45, unitaire: 15, avantRemise: null, offert: false },
  ],
  [
    'with an option that makes it cheaper, for which no row says an amount',
    {
      article: { id: 'a', sousArticles: [{ libelle: 'SANS VIANDE', prixUnitaire: -2 }] },
      prixUnitaireBase: 14,
    },
    { montant: 36, unitaire: 12, avantRemise: null, offert: false },
  ],
  [
    'a discount with options: what the rows say adds up to the total',
    { article: avecOptions, remise: 3.6, total: 32.4 },
    { montant: 26.4, unitaire: 8.8, avantRemise: 36, offert: false },
  ],
  [
    'given away, with the noise of binary fractions',
    { remise: 35.99999999999999, total: 0, prixOriginal: 36 },
    { montant: 0, unitaire: null, avantRemise: 36, offert: true },
  ],
])('%s', (_, changes, expected) => {
  expect(prixAffiche({ ...ligne, ...changes })).toEqual(expected);
});
