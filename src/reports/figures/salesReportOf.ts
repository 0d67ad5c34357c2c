/*
 * Builds the sales report in one pass over the sales: totals always, and rows by day, payment mode
 * and operator when details are asked for. VAT is left to `roundedTvaOf`, which goes over the same
 * sales afterwards. Every sale passed in counts, so the caller must leave out those that should
 * not. Revenue is taken from `totalTTC` throughout.
 */
import { arrondiCentime } from '../../data/money/roundToStep';
import { forEachChunked } from '../forEachChunked';
import { getOrMake } from './getOrMake';
import { moyenne } from './montants';
import { operateurDe } from './operateurDe';
import { NON_SPECIFIE } from './paiements';
import { roundedTvaOf } from './tvaOf';
import type { Vente } from './Vente';

export type SalesSummary = {
  readonly totalCA: number;
  readonly totalTVA: number;
  readonly totalTickets: number;
  readonly totalArticles: number;
  readonly panierMoyen: number;
};

type DaySales = { date: string; totalCA: number; totalTickets: number; totalArticles: number };
type PaymentModeSales = { libelle: string; total: number; count: number };
type UserSales = { id: string; nom: string; totalCA: number; totalTickets: number };

export type SalesReportResult = {
  readonly summary: SalesSummary;
  readonly salesByDay: readonly Readonly<DaySales>[];
  readonly salesByPayment: readonly Readonly<PaymentModeSales>[];
  readonly salesByUser: readonly Readonly<UserSales>[];
};

/**
 * Without details the three lists come back empty, while the summary is the same in both cases.
 */
export async function salesReportOf(
  ventes: readonly Vente[],
  withDetails: boolean,
): Promise<SalesReportResult> {
  let ca = 0;
  let articles = 0;
  const days = new Map<string, DaySales>();
  const modes = new Map<string, PaymentModeSales>();
  const users = new Map<string, UserSales>();
  await forEachChunked(ventes, (vente) => {
    const { totalTTC, lignes, paiements, dateCreation } = vente;
    const quantite = lignes.reduce((sum, ligne) => sum + ligne.quantite, 0);
    ca += totalTTC;
    articles += quantite;
    if (!withDetails) return;

    // Year, month and day in this order let the final sort compare dates as plain text.
    const date = dateCreation.toISOString().slice(0, 10);
    const day = getOrMake(days, date, () => ({ date, totalCA: 0, totalTickets: 0, totalArticles: 0 }));
    day.totalCA += totalTTC;
    day.totalTickets++;
    day.totalArticles += quantite;
    for (const { typePaiement, mode, montant } of paiements) {
      // Tips are no takings, as in `paymentModesOf`, but here currencies share the row of their
      // mode, since `montant` is already in the register's own.
      if (typePaiement === 'pourboire') continue;
      const libelle = mode?.libelle || NON_SPECIFIE;
      const row = getOrMake(modes, libelle, () => ({ libelle, total: 0, count: 0 }));
      row.total += montant;
      row.count++;
    }
    const operateur = operateurDe(vente);
    const user = getOrMake(users, operateur.id, () => ({ ...operateur, totalCA: 0, totalTickets: 0 }));
    // Kept under the id rather than the name, so two operators of the same name stay apart.
    user.totalCA += totalTTC;
    user.totalTickets++;
  });
  // As in the closing journal.
  const { total: tva } = await roundedTvaOf(ventes);
  return {
    summary: {
      totalCA: arrondiCentime(ca),
      totalTVA: tva.montantTVA,
      totalTickets: ventes.length,
      totalArticles: articles,
      panierMoyen: moyenne(ca, ventes.length),
    },
    salesByDay: [...days.values()].sort((a, b) => (a.date < b.date ? -1 : 1)),
    salesByPayment: [...modes.values()].sort((a, b) => b.total - a.total),
    salesByUser: [...users.values()].sort((a, b) => b.totalCA - a.totalCA),
  };
}
