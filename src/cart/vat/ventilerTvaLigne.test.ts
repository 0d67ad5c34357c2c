/*
 * Checks how the net price of a cart line is spread over its article and options, by rate and part
 * by part. Every case runs through the same three checks: the parts by rate, their VAT, and the
 * sum of the single parts.
 */
import { expect, it } from 'vitest';
import { ventilerTvaLigne } from './ventilerTvaLigne';

const option = (prixUnitaire: number, tauxTva?: number) => ({ prixUnitaire, tauxTva });

// In the first case the gross is 2 × 10 + 2 × 2 = 24 and the net 20, so the parts are 20 × 20 / 24
// = 16.66667 and 4 × 20 / 24 = 3.33333. The last two have a gross of 0 and of −5: there is nothing
// to share out in proportion, and the line's own rate takes the whole net price.
it.each<[title: string, line: Parameters<typeof ventilerTvaLigne>[0], parts: [taux: number, ttc: number][]]>([
  [
    'takes a discount off each part in proportion',
    { quantite: 2, prixUnitaireBase: 10, prixTotalNet: 20, sousArticles: [option(2, 2.6)] },
    [
      [8.1, 16.66667],
      [2.6, 3.33333],
    ],
  ],
  [
    'counts an option without a rate at that of the line',
    { quantite: 2, prixUnitaireBase: 10, prixTotalNet: 24, sousArticles: [option(2)] },
    [[8.1, 24]],
  ],
  [
    'puts a typed price on the rate of the line',
    { prixTotalNet: 5, sousArticles: [option(0, 2.6)] },
    [[8.1, 5]],
  ],
  ['keeps the sign of a refund', { prixUnitaireBase: -5, prixTotalNet: -5 }, [[8.1, -5]]],
])('%s', (_, line, parts) => {
  const { ventilation, montantTva, base, options } = ventilerTvaLigne({ tauxTva: 8.1, ...line });
  expect(ventilation.map(({ taux, ttc }) => [taux, Number(ttc.toFixed(5))])).toEqual(parts);
  expect(montantTva).toBeCloseTo(
    parts.reduce((sum, [taux, ttc]) => sum + (ttc * taux) / (100 + taux), 0),
    5,
  );
  // The single parts are returned beside the sums by rate and must add up to the net price as
  // well.
  expect([base, ...options].reduce((sum, { ttc }) => sum + ttc, 0)).toBeCloseTo(line.prixTotalNet!, 8);
});
