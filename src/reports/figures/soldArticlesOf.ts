/*
 * Ranks the articles of the catalogue by units sold. The sales are visited in slices that add into
 * one map keyed by article id; only afterwards are the rows sorted, cut to the limit and given
 * their place and average price.
 */
import { forEachChunked } from '../forEachChunked';
import { getOrMake } from './getOrMake';
import { lignesAvecRemises, moyenne } from './montants';
import type { Vente } from './Vente';

type Row = {
  id: string;
  libelle: string;
  famille: string;
  quantite: number;
  chiffreAffaire: number;
  nombreVentes: number;
};

export type SoldArticle = Readonly<Row> & { readonly rang: number; readonly prixMoyen: number };

/** The articles of the catalogue that sold best, most units first. */
export async function soldArticlesOf(ventes: readonly Vente[], limit: number): Promise<SoldArticle[]> {
  const rows = new Map<string, Row>();
  await forEachChunked(ventes, (vente) => {
    for (const { ligne, montant } of lignesAvecRemises(vente)) {
      // A line without an article is left out here, whereas `topArticlesOf` keeps it under its own
      // id.
      if (!ligne.article) continue;
      const { id, libelle, famille } = ligne.article;
      const row = getOrMake(rows, id, () => ({
        id,
        libelle: libelle || 'Article inconnu',
        famille: famille?.libelle || 'Sans famille',
        quantite: 0,
        chiffreAffaire: 0,
        nombreVentes: 0,
      }));
      row.quantite += ligne.quantite;
      row.chiffreAffaire += montant;
      // Counts entries, not sales: an article on two entries of one sale adds 2.
      row.nombreVentes++;
    }
  });
  return [...rows.values()]
    .sort((a, b) => b.quantite - a.quantite)
    .slice(0, limit)
    .map((row, place) => ({
      ...row,
      rang: place + 1,
      prixMoyen: moyenne(row.chiffreAffaire, row.quantite),
    }));
}
