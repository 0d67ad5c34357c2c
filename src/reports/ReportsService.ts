/*
 * Answers three questions about a period: the sales report, the articles sold and the performance
 * of cashiers. Each method reads the closed sales of the period and passes them to the function
 * that computes its figures, inside `resultOrEmpty`. An optional `Reading` goes along to the read,
 * which is the step that may take long.
 */
import { resultOrEmpty } from './failures';
import { type CashierPerformance, cashiersOf } from './figures/cashiersOf';
import { type SalesReportResult, salesReportOf } from './figures/salesReportOf';
import { isClosed, readPeriod } from './figures/selections';
import { type SoldArticle, soldArticlesOf } from './figures/soldArticlesOf';
import type { Reading } from './Reading';

/**
 * Builds a new object at each call, so that no two failed reports share their lists.
 */
const noSales = (): SalesReportResult => ({
  summary: { totalCA: 0, totalTVA: 0, totalTickets: 0, totalArticles: 0, panierMoyen: 0 },
  salesByDay: [],
  salesByPayment: [],
  salesByUser: [],
});

/**
 * What was sold between two instants, both included. Nothing here throws: after a failure the answer is an empty one,
 * which `requireResult` tells from a period without sales.
 */
export const ReportsService = {
  /** Without `ventilations` only the summary is filled in. */
  getSalesReport: (
    startDate: Date,
    endDate: Date,
    { ventilations = true, reading }: { readonly ventilations?: boolean; readonly reading?: Reading } = {},
  ): Promise<SalesReportResult> =>
    resultOrEmpty('Erreur lors du calcul du rapport de ventes:', noSales, async () => {
      // `isClosed` is named here because `reading` comes after it in the parameters.
      const ventes = await readPeriod(startDate, endDate, isClosed, reading);
      // `toSorted` copies, so the array that was read keeps its order.
      const newestFirst = ventes.toSorted((a, b) => b.dateCreation.getTime() - a.dateCreation.getTime());
      return salesReportOf(newestFirst, ventilations);
    }),

  // To pass a `reading` with the usual limit, give `undefined` as the limit, which selects the
  // default of 20.
  getTopSoldArticles: (
    startDate: Date,
    endDate: Date,
    limit = 20,
    reading?: Reading,
  ): Promise<SoldArticle[]> =>
    resultOrEmpty(
      'Erreur lors du calcul des articles vendus:',
      () => [],
      async () => soldArticlesOf(await readPeriod(startDate, endDate, isClosed, reading), limit),
    ),

  // Takes no limit, unlike the articles.
  getCashiersPerformance: (
    startDate: Date,
    endDate: Date,
    reading?: Reading,
  ): Promise<CashierPerformance[]> =>
    resultOrEmpty(
      'Erreur lors du calcul des performances caissiers:',
      () => [],
      async () => cashiersOf(await readPeriod(startDate, endDate, isClosed, reading)),
    ),
};
