/*
 * Checks the closing journal by the text that ends up on the paper, from sales recorded in a
 * register to the last rule. Sales are put in first, `journal` then has the dashboard compute the
 * figures of one day, and the print service turns these into text. One test sends that text to a
 * fake network printer and reads back what came in; the others take the generated string directly,
 * without a printer and so on narrow paper. `lines` marks the line ends, which makes alignment
 * part of what is compared. The register is renewed before each test, so the sales must be added
 * before `journal` is called.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { printedText } from '../../../fakes/printer/printedText';
import { startNetworkPrinter } from '../../../fakes/printer/startNetworkPrinter';
import { RealmService } from '../../data/RealmService';
import { addArticle } from '../../testing/addArticle';
import { addPrinter } from '../../testing/addPrinter';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { sellExampleDay } from '../../testing/sellExampleDay';
import { sellVente } from '../../testing/sellVente';
import { DashboardService } from '../DashboardService';
import type { ClosingReportData } from './ClosingReportData';
import { ClosingReportPrintService } from './ClosingReportPrintService';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

/**
 * Builds the data of a closing for the business day that begins at 05:00 local time. The period
 * label is a fixed text, whatever day is given, so only the figures follow `day`.
 */
async function journal(day: string): Promise<ClosingReportData> {
  const reportDate = new Date(`${day}T05:00`);
  // 86 399 999 ms are 24 hours less one millisecond: the day ends at 04:59:59.999, and a sale at
  // 05:00 sharp belongs to the next one.
  const endDate = new Date(reportDate.getTime() + 86_399_999);
  // The company's data are untidy on purpose: the address has a leading blank and empty lines,
  // city and VAT number are empty. The printed head must show a trimmed street and no gaps.
  return {
    ...(await DashboardService.getClosingFigures(reportDate, endDate)),
    reportDate,
    endDate,
    periodLabel: 'du 05.03.2025 05:00 au 06.03.2025 04:59',
    generatedAt: new Date('2025-03-06T05:10'),
    generatedBy: 'Rochat Claire',
    caisse: '3',
    companyInfo: { name: 'Chez Luc', address: ' Rue du Lac 1\n\n', city: '', phone: '021', vatNumber: '' },
  };
}

/** The lines on the paper, each with a mark at its end: blanks count. */
const lines = (content: string) => printedText(Buffer.from(content, 'latin1')).replace(/$/gm, '|');

// The figures can be checked against each other: 1310.50 less 6.00 makes 1304.50, which is also
// the sum of the articles, of the families, of the payments and of 1207.51 plus 96.99 of tax.
// Divided by 20 articles it gives 65.23, by 3 tickets 434.83.
test('the journal of a day, from its head to the families', async () => {
  sellExampleDay();
  const printer = await startNetworkPrinter();
  // At 42 characters the last payment column is 10 wide and shows 8 of them, so "1279.50 CHF" ends
  // as "1279.50 " and "30.00 EUR" as "30.00 EU". Only letters are lost.
  addPrinter('caisse', printer, { largeurCaracteres: 42 });
  expect(await ClosingReportPrintService.printReport(await journal('2025-03-05'))).toBe(true);
  // Paul's total counts his euros at their worth in francs: 28.50 - 3.50 + 1234.50 = 1259.50.
  // Marie's 47.00 includes her tip of 2.00, so the two totals together exceed the day's turnover
  // by just that tip.
  expect(lines(Buffer.from((await printer.ended(1))[0]!, 'hex').toString('latin1'))).toBe(
    `            RAPPORT DE CLOTURE|
                 Chez Luc|
               Rue du Lac 1|
                Tel.: 021|
==========================================|
           Le: 06/03/2025 05:10|
 JOURNAL DE CAISSE du 05.03.2025 05:00 au|
             06.03.2025 04:59|
              Code caisse: 3|
        Genere par: Rochat Claire|
==========================================|
          CHIFFRE D'AFFAIRES TTC|
|
CA Brut TTC                    1310.50 CHF|
Remises / Offerts                -6.00 CHF|
CA NET TTC                     1304.50 CHF|
==========================================|
       INFORMATIONS SUPPLEMENTAIRES|
|
Nombre tickets                           3|
Tickets annules                          1|
Montant annule                   18.00 CHF|
Nombre d'articles                       20|
Prix moyen article               65.23 CHF|
Panier Moyen TTC                434.83 CHF|
==========================================|
               TOP ARTICLES|
|
Article                  Qt          Total|
1. BANQUET               12    1234.50 CHF|
2. PIZZA                 2       34.20 CHF|
3. CAFE                  5       25.00 CHF|
4. JUS                   1       10.80 CHF|
==========================================|
             VENTILATION TVA|
|
TAUX    CA HT                  MONTANT TVA|
8.1%    1192.60                      96.60|
2.6%    14.91                         0.39|
TOTAL   1207.51 CHF              96.99 CHF|
==========================================|
            MODES DE PAIEMENT|
|
Mode de Paiement     Transacti     Montant|
Carte                2 tx         1279.50 |
  - MASTERCARD       1 tx         1234.50 |
  - VISA             1 tx         45.00 CH|
Especes              1 tx         30.00 EU|
       EUR 30.00 x 0.95 = 28.50 CHF|
Especes              0 tx         -3.50 CH|
TOTAL                3 tx         1304.50 |
==========================================|
                POURBOIRES|
|
Pourboires TPE                    2.00 CHF|
TOTAL (1)                         2.00 CHF|
==========================================|
       VENTILATION PAR UTILISATEUR|
|
Mode de Paiement     Transacti     Montant|
Paul|
  Especes            1 tx         30.00 EU|
         EUR 30.00 x 0.95 = 28.50 CHF|
  Especes            1 tx         -3.50 CH|
  Carte              1 tx         1234.50 |
  TOTAL                           1259.50 |
Marie|
  Carte              1 tx         45.00 CH|
  Pourboire TPE      1 tx         2.00 CHF|
  TOTAL                           47.00 CH|
==========================================|
         VENTILATION PAR FAMILLE|
|
Cuisine (14 unites)            1268.70 CHF|
Boissons (6 unites)              35.80 CHF|
==========================================|`,
  );
  await printer.stop();
});

test('on narrow paper figures keep all their digits, and a day without sales has few sections', async () => {
  sellExampleDay();
  const narrow = lines(ClosingReportPrintService.generateReportContent(await journal('2025-03-05')));
  // The quantity has a column of 3, where the usual cut at two below the width would leave "1" of
  // "12"; it keeps both digits because it counts as a figure.
  expect(narrow).toContain('\n1. BANQUET         12   1234.50 |\n');
  // In a column of 8 the cut after 6 characters would make "1279.5" of the amount, so it gives up
  // its unit instead and stands at the very edge.
  expect(narrow).toContain('\nCarte           2 tx     1279.50|\n');

  addArticle('VIN', 462);
  const realm = RealmService.getRealm();
  // The family's name has 28 characters; with the quantity behind it the text is longer than the
  // paper and has to wrap.
  realm.write(() => {
    const famille = realm.create('Famille', { id: 'vins', libelle: 'Vins et spiritueux du Valais' });
    realm.createOrUpdate('Article', { id: 'VIN', famille });
  });
  sellVente({
    dateCreation: new Date('2025-03-05T14:00'),
    caissier: 'Luc',
    totalTTC: 462,
    lignes: [{ article: 'VIN', quantite: 1, prixTotal: 462, tauxTVA: 8.1 }],
    paiements: [{ montant: 462, modePaiementId: 'especes', devise: 'EUR', montantDevise: 486.32 }],
  });
  const long = lines(ClosingReportPrintService.generateReportContent(await journal('2025-03-05')));
  // 32 characters and the mark at the end make 33; a longer line would break on the paper.
  expect(long.split('\n').filter((line) => line.length > 33)).toEqual([]);
  // The wrap falls inside the brackets, and the amount stands whole at the end of the last line.
  expect(long).toContain('\nVins et spiritueux du Valais (1|\nunites)               462.00 CHF|\n');
  // The conversion takes 30 characters, but 37 or 39 with the indent of its section. It is
  // therefore printed without indent, with the value pushed to the right edge.
  expect(long).toContain('\nEUR 486.32 x 0.95 =   462.00 CHF|\n');

  const empty = await journal('2025-03-20');
  // A section title is told from other text by the empty line below it, which the heading of the
  // whole journal doesn't have.
  const titles = lines(ClosingReportPrintService.generateReportContent(empty)).matchAll(/(\S.*)\|\n\|\n/g);
  expect([...titles].map(([, title]) => title)).toEqual([
    "CHIFFRE D'AFFAIRES TTC",
    'INFORMATIONS SUPPLEMENTAIRES',
    'VENTILATION TVA',
  ]);
});

// 30 euros came in for 28.50 francs and went back for 27.00: the row holds 0 euros but is still
// worth 1.50. Dividing these for a rate would give Infinity, so the row must stand without a
// conversion.
test('euros that all went back, at another rate than they came, are not converted', async () => {
  sellExampleDay();
  const euros = { modePaiementId: 'especes', devise: 'EUR', montantDevise: -30 };
  sellVente({
    dateCreation: new Date('2025-03-05T14:00'),
    caissier: 'Paul',
    totalTTC: -27,
    paiements: [{ ...euros, montant: -27, typePaiement: 'retour' }],
  });
  const content = ClosingReportPrintService.generateReportContent(await journal('2025-03-05'));
  expect(lines(content)).toMatch(/Especes .* 0\.00 /);
  expect(lines(content)).not.toMatch(/Infinity|NaN| x /);
});

test('without a printer nothing is printed, and that is said', async () => {
  // Set up before the call, so that the warning is caught when it comes; it has to come exactly
  // once.
  const warned = expectConsole('Aucune imprimante de caisse configurée');
  expect(await ClosingReportPrintService.printReport(await journal('2025-03-20'))).toBe(false);
  expect(warned).toHaveLength(1);
});
