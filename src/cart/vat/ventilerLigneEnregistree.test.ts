/*
 * Checks how a stored line is split by VAT rate, once with a ticket discount and once with options
 * that use up the whole price.
 */
import { expect, it } from 'vitest';
import { ventilerLigneEnregistree } from './ventilerLigneEnregistree';

/**
 * Gives each part as rate, gross, net and VAT, cut to four decimals so that exact comparison
 * works.
 */
const rounded = (line: Parameters<typeof ventilerLigneEnregistree>[0], facteur?: number) =>
  ventilerLigneEnregistree(line, facteur).map(({ taux, ttc, ht, tva }) => [
    taux,
    ...[ttc, ht, tva].map((amount) => Number(amount.toFixed(4))),
  ]);

it('spreads the ticket discount over the article and its options', () => {
  const line = { prixTotal: 12, tauxTVA: 8.1, sousArticles: [{ montantTTC: 2, tauxTVA: 2.6 }] };
  // The option costs 2 × 0.9 = 1.8, and the article keeps the rest, 12 × 0.9 − 1.8 = 9.
  expect(rounded(line, 0.9)).toEqual([
    [8.1, 9, 8.3256, 0.6744],
    [2.6, 1.8, 1.7544, 0.0456],
  ]);
});

it('has nothing at the rate of an article that is paid through its options', () => {
  // 0.3 - 0.1 - 0.2 isn't quite 0 in binary fractions.
  const options = [0.1, 0.2].map((montantTTC) => ({ montantTTC, tauxTVA: 2.6 }));
  // The tiny remainder lies below the threshold in parTaux, so no part at 8.1 appears, and both
  // options merge into one at 2.6.
  expect(rounded({ prixTotal: 0.3, tauxTVA: 8.1, sousArticles: options })).toEqual([
    [2.6, 0.3, 0.2924, 0.0076],
  ]);
});
