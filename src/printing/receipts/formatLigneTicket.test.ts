/*
 * Checks the exact rows of a ticket line at a width of 30, and those of the VAT figures at a width
 * of 32. Each case for a line changes a few fields of one base line, so that amounts, letters and
 * spacing are tested together.
 */
import { beforeEach, expect, test } from 'vitest';
import { expectConsole } from '../../testing/expectConsole';
import { escPosCommands } from '../escPosCommands';
import { formatLigneTicket } from './formatLigneTicket';
import type { LigneAImprimer } from './TicketAImprimer';
import { formatFigures } from './tvaTable';

expectConsole('Lecture de la devise active impossible, repli CHF', 'Ligne de ticket invalide');

beforeEach(() => {});

/**
 * Two burgers at 14.50, each with cheese at 1.50, make 2 x 16.00 = 32.00. The sauce costs nothing
 * and must not get a row.
 */
const line = {
  quantite: 2,
  article: { libelle: 'Burger' },
  prixUnitaire: 14.5,
  prixTotal: 32,
  tauxTVA: 8.1,
  sousArticles: [
    { libelle: 'FROMAGE', prixUnitaire: 1.5, tauxTVA: 2.6, montantTTC: 3 },
    { libelle: 'SAUCE', prixUnitaire: 0, tauxTVA: 8.1, montantTTC: 0 },
  ],
};

// With the discount, 28.00 less 3.00 for the cheese leaves 25.00, or 12.50 a burger, and 4.00 off
// 32.00 is 12.5%, rounded to 13%. Shared by three, 4.80 less 0.50 leaves 4.30.
test.each<[string, Partial<LigneAImprimer>, string[]]>([
  // A line with a discount is stored with the price of its options.
  [
    'with a discount',
    { prixUnitaire: 16, remise: 4, prixTotal: 28 },
    ['2 Burger   12.50 25.00 CHF (B)', '  2x FROMAGE      3.00 CHF (A)', '  Remise: -4.00 CHF (13%)'],
  ],
  [
    'for nothing',
    { prixUnitaire: 16, remise: 32, prixTotal: 0, sousArticles: [{ libelle: 'FROMAGE', prixUnitaire: 1.5 }] },
    ['2 Burger            OFFERT (B)', '  2x FROMAGE            OFFERT', '  Prix original: 16.00 CHF'],
  ],
  [
    'shared by three',
    { quantite: 0.33333333, prixUnitaire: 16, remise: 0.53333333, prixTotal: 4.8 },
    ['0.33 Burger       4.30 CHF (B)', '  0.33x FROMAGE   0.50 CHF (A)', '  Remise: -0.53 CHF (10%)'],
  ],
  [
    'sold above its price',
    { quantite: 1, prixUnitaire: 20, remise: -4, prixTotal: 20 },
    ['1 Burger         18.50 CHF (B)', '  1x FROMAGE      1.50 CHF (A)'],
  ],
  [
    'with an option that makes it cheaper',
    { prixTotal: 25, sousArticles: [{ libelle: 'SANS VIANDE', prixUnitaire: -2 }] },
    ['2 Burger   12.50 25.00 CHF (B)'],
  ],
  [
    'by weight, under a long name',
    { quantite: 1.5, article: { libelle: 'Bœuf à la ficelle' }, prixTotal: 21.75, sousArticles: [] },
    ['1.5 Boeuf  14.50 21.75 CHF (B)'],
  ],
  ['whose article is gone', { article: null }, ['Article invalide']],
])('a line %s adds up to its total', (_, changes, printed) => {
  const codes = new Map([
    [2.6, '(A)'],
    [8.1, '(B)'],
  ]);
  const text = formatLigneTicket({ ...line, ...changes }, 30, codes);
  // The font codes take no room on the paper and would spoil the comparison. Replacing the first
  // match of each is enough, as a line has one discount row at most.
  const plain = text.replace(escPosCommands.smallFont, '').replace(escPosCommands.normalFont, '');
  expect(plain.split('\n')).toEqual(printed);
});

// The second row is 33 characters long on a width of 32: figures that don't fit run over the edge
// rather than lose a digit or the space between them.
test.each([
  [['(B)', '8.1%', '126.97', '117.46', '9.51'], '(B)  8.1%  126.97 117.46    9.51'],
  [['(B)', '8.1%', '12345.67', '11420.60', '925.07'], '(B) 8.1% 12345.67 11420.60 925.07'],
  [['(12.5%)', '12.5%', '9.00', '8.00', '1.00'], '(12.5%) 12.5% 9.00  8.00    1.00'],
])('the figures %j stand whole beside each other', (cells, row) => {
  expect(formatFigures(cells, 32)).toBe(row);
});
