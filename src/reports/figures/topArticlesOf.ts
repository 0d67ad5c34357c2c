/*
 * Gathers units and revenue for each article in one pass over the sales, then sorts by whichever
 * of the two the caller names and cuts the list to the limit.
 */
import { forEachChunked } from '../forEachChunked';
import { getOrMake } from './getOrMake';
import { lignesAvecRemises } from './montants';
import type { Vente } from './Vente';

export type TopArticle = {
  readonly id: string;
  readonly nom: string;
  readonly quantite: number;
  readonly chiffreAffaires: number;
};

/** The best-selling articles, by units or by revenue. A line whose article is gone stands for itself. */
export async function topArticlesOf(
  ventes: readonly Vente[],
  by: 'quantite' | 'chiffreAffaires',
  limit: number,
): Promise<TopArticle[]> {
  const rows = new Map<string, { id: string; nom: string; quantite: number; chiffreAffaires: number }>();
  await forEachChunked(ventes, (vente) => {
    for (const { ligne, montant } of lignesAvecRemises(vente)) {
      // Lines that have lost their article are kept apart by their own ids, though all bear the
      // same name.
      const id = ligne.article?.id ?? ligne.id;
      const nom = ligne.article?.libelle || 'Article sans nom';
      const row = getOrMake(rows, id, () => ({ id, nom, quantite: 0, chiffreAffaires: 0 }));
      row.quantite += ligne.quantite;
      row.chiffreAffaires += montant;
    }
  });
  // Sorting is stable, so rows with equal figures stay in the order in which they were first met.
  return [...rows.values()].sort((a, b) => b[by] - a[by]).slice(0, limit);
}
