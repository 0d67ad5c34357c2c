/*
 * Turns the sales, article and cashier reports of a period into text for the receipt printer and
 * has them printed. The generators are separate from printing: they take finished figures, a label
 * and a printer, measure the paper, and return one string that starts with the reset and ends with
 * the paper's end. The print methods pass such a generator to `printHere`, which calls it with the
 * printer it found. Almost all figures are printed as they come; only the net turnover is worked
 * out here.
 */
import { formatQuantite } from '../../data/formatQuantite';
import { escPosCommands } from '../../printing/escPosCommands';
import type { Printer } from '../../printing/paperFor';
import { printHere } from '../../printing/printHere';
import { entier } from '../entier';
import type { CashierPerformance } from '../figures/cashiersOf';
import type { SalesReportResult } from '../figures/salesReportOf';
import type { SoldArticle } from '../figures/soldArticlesOf';
import { frenchDay } from '../period/frenchDay';
import { montant, type ReportPaper, reportPaper } from './reportPaper';

/**
 * Percent of the paper's width, for all three tables of the sales report. `section` lays out the
 * headings with it, so the rows given to it must use the same shares to stand below them.
 */
const SALES = [40, 35, 25];
const ARTICLES = [50, 15, 35];

/**
 * The reset comes before any text, so that no style from an earlier print carries over. An empty
 * label adds nothing, not even a blank line.
 */
function beginning({ line }: ReportPaper, title: string, label: string): string {
  return escPosCommands.reset + line(title, 'centerDoubleHeightBold') + (label && line(label, 'center'));
}

/**
 * A table with its title and a single rule below. The rows come laid out, each with its line end,
 * and are only joined.
 */
function section(
  paper: ReportPaper,
  title: string,
  head: readonly string[],
  rows: readonly string[],
): string {
  // Without rows the title and headings go as well, since they would stand over nothing.
  if (rows.length === 0) return '';
  return `${paper.line(title, 'centerBold')}\n${paper.head(head, SALES)}${rows.join('')}${paper.rule()}`;
}

/** Prints the reports of a period; an empty label leaves its line out. */
export const ReportPrintService = {
  generateSalesReportContent(report: SalesReportResult, label: string, printer: Printer = null): string {
    const paper = reportPaper(printer);
    const { line, ends, rule, row } = paper;
    const { summary, salesByDay, salesByPayment, salesByUser } = report;
    // The net total is turnover less tax: 1304.50 with 96.99 of tax gives 1207.51. In the table of
    // days `labels` is 0, because a date is made of digits and must not be shortened like the name
    // of a payment mode or user.
    return [
      beginning(paper, 'RAPPORT DE VENTES', label),
      rule('='),
      `${line('RESUME', 'centerBold')}\n`,
      ends("Chiffre d'Affaires", montant(summary.totalCA)),
      ends('Total HT', montant(summary.totalCA - summary.totalTVA)),
      ends('Total TVA', montant(summary.totalTVA)),
      ends('Nombre de Tickets', formatQuantite(summary.totalTickets)),
      ends('Panier Moyen', montant(summary.panierMoyen)),
      ends('Articles Vendus', formatQuantite(summary.totalArticles)),
      rule('='),
      section(
        paper,
        'VENTES PAR JOUR',
        ['Date', 'CA', 'Tickets'],
        salesByDay.map(({ date, totalCA, totalTickets }) =>
          row([frenchDay(date), montant(totalCA), totalTickets], SALES, 'normal', 0),
        ),
      ),
      section(
        paper,
        'VENTES PAR MODE DE PAIEMENT',
        ['Mode', 'Montant', 'Tx'],
        salesByPayment.map(({ libelle, total, count }) => row([libelle, montant(total), count], SALES)),
      ),
      section(
        paper,
        'VENTES PAR UTILISATEUR',
        ['Utilisateur', 'CA', 'Tickets'],
        salesByUser.map(({ nom, totalCA, totalTickets }) =>
          row([nom, montant(totalCA), totalTickets], SALES),
        ),
      ),
      paper.end,
    ].join('');
  },

  // Prints the whole list it is given, and the count in the line below the title is its length. To
  // get a shorter top list, the caller has to cut it. The ranks follow the given order; nothing is
  // sorted here.
  generateArticlesSoldContent(
    articles: readonly SoldArticle[],
    label: string,
    printer: Printer = null,
  ): string {
    const paper = reportPaper(printer);
    const { line, rule, head, row } = paper;
    // Unlike the tables of the sales report, this one keeps its headings when the list is empty,
    // and says "Top 0 articles".
    return [
      beginning(paper, 'ARTICLES VENDUS', label),
      line(`Top ${articles.length} articles`, 'center'),
      rule('='),
      head(['Article', 'Qte', 'CA'], ARTICLES),
      rule(),
      ...articles.map(({ libelle, quantite, chiffreAffaire }, place) =>
        row([`${place + 1}. ${libelle}`, entier(quantite), montant(chiffreAffaire)], ARTICLES),
      ),
      rule('='),
      paper.end,
    ].join('');
  },

  // One block for each cashier, in the given order, instead of a table: five figures wouldn't fit
  // side by side. The rule belongs to the block, so without cashiers only the heading and the end
  // are printed.
  generateCashiersPerformanceContent(
    cashiers: readonly CashierPerformance[],
    label: string,
    printer: Printer = null,
  ): string {
    const paper = reportPaper(printer);
    const { line, ends, rule } = paper;
    return [
      beginning(paper, 'PERFORMANCE CAISSIERS', label),
      rule('='),
      ...cashiers.flatMap((cashier) => [
        line(cashier.nom, 'bold'),
        ends("  Chiffre d'Affaires", montant(cashier.totalCA)),
        ends('  Nombre de Tickets', formatQuantite(cashier.totalTickets)),
        ends('  Panier Moyen', montant(cashier.panierMoyen)),
        ends('  Articles Vendus', entier(cashier.totalArticles)),
        ends('  Prix Moyen/Article', montant(cashier.prixMoyenParArticle)),
        rule(),
      ]),
      paper.end,
    ].join('');
  },

  printSalesReport: (report: SalesReportResult, label: string): Promise<boolean> =>
    printHere({
      kind: 'report',
      // Made only when the printer is given, as its width decides where columns and lines break.
      textFor: (printer) => ReportPrintService.generateSalesReportContent(report, label, printer),
      failure: 'Erreur impression rapport de ventes:',
    }),

  printArticlesSoldReport: (articles: readonly SoldArticle[], label: string): Promise<boolean> =>
    printHere({
      kind: 'report',
      textFor: (printer) => ReportPrintService.generateArticlesSoldContent(articles, label, printer),
      failure: 'Erreur impression rapport articles vendus:',
    }),

  printCashiersReport: (cashiers: readonly CashierPerformance[], label: string): Promise<boolean> =>
    printHere({
      kind: 'report',
      textFor: (printer) => ReportPrintService.generateCashiersPerformanceContent(cashiers, label, printer),
      failure: 'Erreur impression rapport performance caissiers:',
    }),
};
