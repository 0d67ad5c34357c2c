/*
 * Checks the three reports of `ReportsService` against a test register, and how each of them
 * prints. The register is filled once with an example day and one odd sale, and the tests share it
 * without selling more, so their order does not matter. Each test asks for a report, compares
 * chosen values and then compares the printed text line by line.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { printedText } from '../../fakes/printer/printedText';
import { RealmService } from '../data/RealmService';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { sellExampleDay } from '../testing/sellExampleDay';
import { sellVente } from '../testing/sellVente';
import { ReportPrintService } from './printing/ReportPrintService';
import { ReportsService } from './ReportsService';

let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
  sellExampleDay();
  const dateCreation = new Date('2025-03-04T10:00');
  // The line costs 10.50 and the discount of 1 brings the ticket to 9.50. The VAT of 0.79 belongs
  // to 10.50 (10.50 × 8.1 / 108.1); 9.50 would hold 0.71. The payment mode has an id that is
  // expected to print as unspecified.
  const id = sellVente({
    dateCreation,
    caissier: 'Luc',
    totalTTC: 9.5,
    totalTVA: 0.79,
    remise: 1,
    lignes: [{ quantite: 0.1 }, { article: 'JUS', quantite: 0.2, prixTotal: 10.5, tauxTVA: 8.1 }],
    paiements: [{ montant: 9.5, modePaiementId: 'deleted' }],
  });
  const realm = RealmService.getRealm();
  // Realm accepts changes only inside a write transaction.
  realm.write(() => {
    // The ticket has "Luc" as its cashier text, while the linked user is Luc Blanc. The reports
    // are expected to show the name of the linked user.
    const values = { id: 'luc', nom: 'Blanc', prenom: 'Luc', code: '1', actif: true, dateCreation };
    realm.find('Ticket', id)!.utilisateur = realm.create('Utilisateur', {
      ...values,
      dateModification: dateCreation,
    });
  });
});
afterAll(() => register.close());

/**
 * Without a zone these texts are read as local time, so the period means the same clock hours on
 * any machine.
 */
const start = new Date('2025-03-01T00:00');
const end = new Date('2025-03-06T04:59:59.999');
/**
 * Latin-1 turns each character into one byte, as `printedText` takes a buffer. The bar at each
 * line end makes trailing blanks count in the comparison.
 */
const lines = (content: string) => printedText(Buffer.from(content, 'latin1')).replace(/$/gm, '|');

test('the sales of some days, and how they print', async () => {
  const report = await ReportsService.getSalesReport(start, end);
  // The average basket is 1314 / 4 = 328.50. The article count is compared loosely because 0.1 +
  // 0.2 is not exactly 0.3 in floating point.
  expect(report.summary).toEqual({
    totalCA: 1314,
    // Not 97.77: the stored VAT of the discounted ticket is that of its full price.
    totalTVA: 97.7,
    totalTickets: 4,
    totalArticles: expect.closeTo(20.3, 9),
    panierMoyen: 328.5,
  });
  // Lines are 32 characters wide and a cell too long for its column is cut, as in "1304.50 C". The
  // payment modes count 5 against 4 tickets, since a ticket can be paid in more than one way.
  expect(lines(ReportPrintService.generateSalesReportContent(report, 'mars 2025'))).toBe(
    `       RAPPORT DE VENTES|
           mars 2025|
================================|
             RESUME|
|
Chiffre d'Affaires   1314.00 CHF|
Total HT             1216.30 CHF|
Total TVA              97.70 CHF|
Nombre de Tickets              4|
Panier Moyen          328.50 CHF|
Articles Vendus             20.3|
================================|
        VENTES PAR JOUR|
|
Date         CA           Ticket|
04/03/2025   9.50 CHF          1|
05/03/2025   1304.50 C         3|
--------------------------------|
  VENTES PAR MODE DE PAIEMENT|
|
Mode         Montant          Tx|
Carte        1279.50 C         2|
Especes      25.00 CHF         2|
Non specifi  9.50 CHF          1|
--------------------------------|
     VENTES PAR UTILISATEUR|
|
Utilisateur  CA           Ticket|
Paul         1259.50 C         2|
Marie        45.00 CHF         1|
Luc Blanc    9.50 CHF          1|
--------------------------------|`,
  );
  // Leaving out the breakdowns must empty the three lists without changing the summary.
  const { summary, ...details } = await ReportsService.getSalesReport(start, end, { ventilations: false });
  expect(summary).toEqual(report.summary);
  expect(details).toEqual({ salesByDay: [], salesByPayment: [], salesByUser: [] });
});

test('the articles that sell best, and how they print', async () => {
  const articles = await ReportsService.getTopSoldArticles(start, end, 3);
  // Ranked by quantity, not revenue: 5 coffees for 25.00 come before 2 pizzas for 34.20. The
  // average price is rounded, as 1234.50 / 12 = 102.875 gives 102.88.
  expect(
    articles.map(({ rang, famille, nombreVentes, prixMoyen }) => [rang, famille, nombreVentes, prixMoyen]),
  ).toEqual([
    [1, 'Cuisine', 1, 102.88],
    [2, 'Boissons', 1, 5],
    [3, 'Cuisine', 1, 17.1],
  ]);
  expect(lines(ReportPrintService.generateArticlesSoldContent(articles, ''))).toBe(
    `        ARTICLES VENDUS|
         Top 3 articles|
================================|
Article         Qte           CA|
--------------------------------|
1. BANQUET      12     1234.50 C|
2. CAFE         5      25.00 CHF|
3. PIZZA        2      34.20 CHF|
================================|`,
  );
});

test('who sells, and how that prints', async () => {
  const cashiers = await ReportsService.getCashiersPerformance(start, end);
  expect(cashiers.map(({ nom }) => nom)).toEqual(['Paul', 'Marie', 'Luc Blanc']);
  // Only the third cashier is printed. The average price per article is 9.50 / 0.3 = 31.67.
  expect(lines(ReportPrintService.generateCashiersPerformanceContent(cashiers.slice(2), 'mars 2025'))).toBe(
    `     PERFORMANCE CAISSIERS|
           mars 2025|
================================|
Luc Blanc|
  Chiffre d'Affaires    9.50 CHF|
  Nombre de Tickets            1|
  Panier Moyen          9.50 CHF|
  Articles Vendus              0|
  Prix Moyen/Article   31.67 CHF|
--------------------------------|`,
  );
});
