/*
 * Groups sales by the id that `operateurDe` gives, adds up each group, then derives the averages
 * and puts the highest revenue first. Cancelled sales are not filtered out here, so the caller
 * chooses what counts.
 */
import { forEachChunked } from '../forEachChunked';
import { getOrMake } from './getOrMake';
import { moyenne } from './montants';
import { operateurDe } from './operateurDe';
import type { Vente } from './Vente';

type Row = { id: string; nom: string; totalCA: number; totalTickets: number; totalArticles: number };

export type CashierPerformance = Readonly<Row> & {
  readonly panierMoyen: number;
  readonly prixMoyenParArticle: number;
};

export async function cashiersOf(ventes: readonly Vente[]): Promise<CashierPerformance[]> {
  const rows = new Map<string, Row>();
  await forEachChunked(ventes, (vente) => {
    const operateur = operateurDe(vente);
    // The name is that of the first sale met under this id. Sales with neither operator nor
    // cashier share one row.
    const row = getOrMake(rows, operateur.id, () => ({
      ...operateur,
      totalCA: 0,
      totalTickets: 0,
      totalArticles: 0,
    }));
    row.totalCA += vente.totalTTC;
    row.totalTickets++;
    for (const { quantite } of vente.lignes) row.totalArticles += quantite;
  });
  return [...rows.values()]
    .map((row) => ({
      ...row,
      panierMoyen: moyenne(row.totalCA, row.totalTickets),
      prixMoyenParArticle: moyenne(row.totalCA, row.totalArticles),
    }))
    .sort((a, b) => b.totalCA - a.totalCA);
}
