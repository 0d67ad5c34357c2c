/*
 * Lays out a closing journal as one string of text and printer commands, and has it printed on the
 * register's receipt printer. Sections are plain functions that take the report and the measured
 * paper and give back pieces of text; `generateReportContent` runs them in a fixed order and puts
 * a double rule below those that have something to say. The pieces bring their own line ends, so
 * they are joined without separators. The figures come computed with the report; only the count
 * and total of the payment modes are summed here. The text is made once the printer is known,
 * because the widths depend on it.
 */
import { formatDateTime } from '../../data/dates/dateTexts';
import { formatQuantite } from '../../data/formatQuantite';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { cleanText } from '../../printing/cleanText';
import { escPosCommands } from '../../printing/escPosCommands';
import { PrintFormatService } from '../../printing/PrintFormatService';
import type { Printer } from '../../printing/paperFor';
import { printHere } from '../../printing/printHere';
import type { ClosingReportData } from './ClosingReportData';
import { conversion } from './conversion';
import { montant, type ReportPaper, reportPaper } from './reportPaper';

/**
 * Column shares in percent of the paper's width; each of these lists adds up to 100. On 32
 * characters this one gives 19, 3 and 10.
 */
const ARTICLES = [60, 10, 30];
const TVA = [20, 40, 40];
const PAYMENTS = [50, 25, 25];
const TIPS = [60, 40];

const PAYMENT_HEAD = ['Mode de Paiement', 'Transactions', 'Montant'];

/**
 * The pieces are printed in order, null and empty ones left out. An empty list makes the whole
 * section disappear, its rule included.
 */
type Section = (report: ClosingReportData, paper: ReportPaper) => readonly (string | null)[];

const tx = (count: number) => `${formatQuantite(count)} tx`;

/**
 * A row without a currency is in the register's own. The amount isn't converted here: 30 euros
 * read "30.00 EUR", and `worth` adds the value below.
 */
function inCurrency({ montant, devise }: { readonly montant: number; readonly devise: string }): string {
  return `${montant.toFixed(2)} ${devise || getDeviseActive().code}`;
}

/** What a row in another currency is worth, below it; on narrow paper not indented. */
function worth(
  row: Parameters<typeof conversion>[0],
  indent: number,
  { width, line, amount }: ReportPaper,
): string | null {
  // "EUR 30.00 x 0.95 = 28.50 CHF" has 28 characters: with an indent of 7 it fits on 42, but not
  // on 32. An empty text is returned as it is, so that no blank line is printed.
  const text = cleanText(conversion(row));
  if (indent + text.length <= width) return text && line(' '.repeat(indent) + text);
  // Splits behind the equals sign, which stays with the left part: "EUR 486.32 x 0.95 =" and
  // "462.00 CHF". `amount` then keeps the value whole at the right edge.
  const [sum = '', value = ''] = text.split(/(?<==) /);
  return amount(sum, value);
}

const head: Section = ({ companyInfo, ...report }, { line, rule, width }) => {
  const { name, address, city, phone, vatNumber } = companyInfo;
  // The phone gets its prefix only if there is one; otherwise a bare "Tel.:" would get past the
  // filter for blank texts below.
  const business = [name, ...address.split('\n'), city, phone && `Tel.: ${phone}`, vatNumber];
  return [
    escPosCommands.reset,
    line('RAPPORT DE CLOTURE', 'centerDoubleHeightBold'),
    ...business.filter((text) => text.trim()).map((text) => line(text.trim(), 'center')),
    rule('='),
    line(`Le: ${formatDateTime(report.generatedAt)}`, 'center'),
    ...PrintFormatService.wrapText(`JOURNAL DE CAISSE ${report.periodLabel}`, width).map((text) =>
      line(text, 'centerBold'),
    ),
    line(`Code caisse: ${report.caisse || '1'}`, 'center'),
    line(`Generé par: ${report.generatedBy || 'Utilisateur'}`, 'center'),
  ];
};

/**
 * Discounts come as a positive sum and get their minus here: 6 is printed as "-6.00 CHF". Without
 * any, the line is left out.
 */
const revenue: Section = ({ stats }, { title, ends }) => [
  title("CHIFFRE D'AFFAIRES TTC"),
  ends('CA Brut TTC', montant(stats.totalBrut)),
  stats.totalRemises > 0 ? ends('Remises / Offerts', `-${montant(stats.totalRemises)}`) : null,
  ends('CA NET TTC', montant(stats.totalCA)),
];

const information: Section = ({ stats, cancelledStats }, { title, ends }) => [
  title('INFORMATIONS SUPPLEMENTAIRES'),
  ends('Nombre tickets', formatQuantite(stats.totalTickets)),
  ends('Tickets annules', formatQuantite(cancelledStats.ticketsAnnules)),
  ends('Montant annule', montant(cancelledStats.montantAnnule)),
  ends("Nombre d'articles", formatQuantite(stats.totalArticles)),
  ends('Prix moyen article', montant(stats.prixMoyenParArticle)),
  ends('Panier Moyen TTC', montant(stats.panierMoyen)),
];

/**
 * Takes the first five in the order they come; the rank is just the place in that list, so it must
 * arrive sorted.
 */
const articles: Section = ({ topArticles }, { title, head, row }) =>
  topArticles.length === 0
    ? []
    : [
        title('TOP ARTICLES'),
        head(['Article', 'Qté', 'Total'], ARTICLES),
        ...topArticles
          .slice(0, 5)
          .map(({ nom, quantite, chiffreAffaires }, place) =>
            row([`${place + 1}. ${nom}`, formatQuantite(quantite), montant(chiffreAffaires)], ARTICLES),
          ),
      ];

/**
 * `total` is taken out first because it lies among the rates, and would otherwise be printed as
 * one of them. The rows of rates pass 0 for `labels`: "8.1%" is a figure too and must keep its
 * digits, while "TOTAL" is a word that may be shortened.
 */
const tva: Section = ({ tvaVentilation: { total, ...taux } }, { title, head, row }) => [
  title('VENTILATION TVA'),
  head(['TAUX', 'CA HT', 'MONTANT TVA'], TVA),
  ...Object.entries(taux).map(([rate, { montantHT, montantTVA }]) =>
    row([rate, montantHT.toFixed(2), montantTVA.toFixed(2)], TVA, 'normal', 0),
  ),
  row(['TOTAL', montant(total.montantHT), montant(total.montantTVA)], TVA, 'bold'),
];

const payments: Section = ({ paymentModes }, paper) => {
  const { title, head, row } = paper;
  if (paymentModes.length === 0) return [];
  const count = paymentModes.reduce((sum, { nombre }) => sum + nombre, 0);
  // Foreign rows count at their value in francs, the others at their own amount: 1279.50 + 28.50 -
  // 3.50 = 1304.50. Adding `montant` alone would mix currencies.
  const total = paymentModes.reduce((sum, { montant, montantCHF }) => sum + (montantCHF || montant), 0);
  // The card brands are parts of the row above them and don't enter count or total again.
  return [
    title('MODES DE PAIEMENT'),
    head(PAYMENT_HEAD, PAYMENTS),
    ...paymentModes.flatMap((mode) => [
      row([mode.mode, tx(mode.nombre), inCurrency(mode)], PAYMENTS),
      worth(mode, 7, paper),
      ...mode.cardBrands.map(({ brand, nombre, montantCHF }) =>
        row([`  - ${brand}`, tx(nombre), montant(montantCHF)], PAYMENTS),
      ),
    ]),
    row(['TOTAL', tx(count), montant(total)], PAYMENTS, 'bold'),
  ];
};

const tips: Section = ({ tipsVentilation: { especes, tpe, total, nombre } }, { title, row }) =>
  total > 0
    ? [
        title('POURBOIRES'),
        especes > 0 ? row(['Pourboires Especes', montant(especes)], TIPS) : null,
        tpe > 0 ? row(['Pourboires TPE', montant(tpe)], TIPS) : null,
        row([`TOTAL (${nombre})`, montant(total)], TIPS, 'bold'),
      ]
    : [];

/**
 * The total of a user comes with the report and isn't summed from the rows, as it can hold more
 * than sales, such as tips. Modes are indented by two, hence 9 for the conversion instead of 7.
 */
const operators: Section = ({ userVentilation }, paper) =>
  userVentilation.length === 0
    ? []
    : [
        paper.title('VENTILATION PAR UTILISATEUR'),
        paper.head(PAYMENT_HEAD, PAYMENTS),
        ...userVentilation.flatMap(({ utilisateur, modesPaiement, totalMontant }) => [
          paper.line(utilisateur, 'bold'),
          ...modesPaiement.flatMap((mode) => [
            paper.row([`  ${mode.mode}`, tx(mode.nombre), inCurrency(mode)], PAYMENTS),
            worth(mode, 9, paper),
          ]),
          paper.row(['  TOTAL', '', montant(totalMontant)], PAYMENTS, 'bold'),
        ]),
      ];

/**
 * A long family name wraps, and its amount goes on the last line or below it, so neither is cut.
 */
const families: Section = ({ familyVentilation }, { title, amount }) =>
  familyVentilation.length === 0
    ? []
    : [
        title('VENTILATION PAR FAMILLE'),
        ...familyVentilation.map(
          (famille) =>
            escPosCommands.alignLeft +
            amount(
              `${famille.famille} (${formatQuantite(famille.quantite)} unités)`,
              montant(famille.montant),
            ),
        ),
      ];

/** The closing journal on the register's receipt printer. */
export const ClosingReportPrintService = {
  // Without a printer the text is laid out for 32 characters a line.
  generateReportContent(report: ClosingReportData, printer: Printer = null): string {
    const paper = reportPaper(printer);
    const sections = [head, revenue, information, articles, tva, payments, tips, operators, families].map(
      (section) => section(report, paper).filter(Boolean).join(''),
    );
    // An empty section gets no rule, or two would follow each other.
    return sections.map((section) => section && section + paper.rule('=')).join('') + paper.end;
  },

  printReport: (report: ClosingReportData): Promise<boolean> =>
    printHere({
      kind: 'report',
      textFor: (printer) => ClosingReportPrintService.generateReportContent(report, printer),
      failure: "Erreur lors de l'impression du rapport:",
    }),
};
