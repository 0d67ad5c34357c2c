/*
 * Condenses a set of sales into the figures of one period. A single pass in slices gathers
 * unrounded sums, and rounding waits until the result is built, so that no error builds up from
 * sale to sale.
 */
import { arrondiCentime } from '../../data/money/roundToStep';
import { forEachChunked } from '../forEachChunked';
import { montantDeVente, moyenne } from './montants';
import type { Vente } from './Vente';

export type PeriodStats = {
  /** What was paid for, after all discounts. */
  readonly totalCA: number;
  readonly totalBrut: number;
  readonly totalRemises: number;
  readonly totalTickets: number;
  readonly totalArticles: number;
  readonly panierMoyen: number;
  readonly prixMoyenParArticle: number;
  /** What the figures are labelled with. */
  readonly date: Date;
};

export async function statsOf(ventes: readonly Vente[], date: Date): Promise<PeriodStats> {
  let ca = 0;
  let remises = 0;
  let articles = 0;
  await forEachChunked(ventes, (vente) => {
    ca += montantDeVente(vente);
    // Discounts stand on the sale as a whole and on its lines, and a missing one counts as 0: 2 on
    // the sale with 1 and 0.5 on its lines adds 3.5.
    remises += vente.remise ?? 0;
    for (const { quantite, remise } of vente.lignes) {
      articles += quantite;
      remises += remise ?? 0;
    }
  });
  // The averages below still divide the unrounded `ca`.
  const [totalCA, totalRemises] = [arrondiCentime(ca), arrondiCentime(remises)];
  return {
    totalCA,
    // Of the rounded figures, so that they add up on paper.
    totalBrut: arrondiCentime(totalCA + totalRemises),
    totalRemises,
    totalTickets: ventes.length,
    totalArticles: articles,
    panierMoyen: moyenne(ca, ventes.length),
    prixMoyenParArticle: moyenne(ca, articles),
    date,
  };
}
