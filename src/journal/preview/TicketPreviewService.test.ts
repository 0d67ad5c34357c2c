/*
 * Pins down, character by character, the text that a stored sale becomes, and how sheetRows cuts
 * such text into styled pieces. Each test gets a register of its own, because the text depends on
 * settings as well as on the sale. The preview helper lays a test's fields over one sample sale
 * and returns the lines. The sample's amounts hang together, so changing one of them means working
 * out the totals, the VAT rows and the change again.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { TicketAImprimer } from '../../printing/receipts/TicketAImprimer';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { writeSettings } from '../../testing/writeSettings';
import { sheetRows } from './sheetRows';
import { TicketPreviewService } from './TicketPreviewService';

let register: TestRegister;

beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  vi.restoreAllMocks();
  await register.close();
});

/**
 * Fields are replaced whole: a test that gives lignes or paiements gives the complete list. Every
 * line of the text ends with a break, so the split leaves an empty string at the end.
 */
const preview = (ticket: Partial<TicketAImprimer>, width?: number) =>
  TicketPreviewService.generatePreviewContent({ ...sold, ...ticket }, width).split('\n');

const cafe = { article: { libelle: 'Café' }, prixUnitaire: 4.5, tauxTVA: 8.1 };
/**
 * Two menus at 18.00 and two beers at 4.00 make 44.00; two coffees at 4.50 less 0.90 make 8.10.
 * That is 52.10 together, and 46.90 after the 5.20 discount.
 */
const sold: TicketAImprimer = {
  id: 't',
  numero: '01-0042',
  dateCreation: new Date(2025, 2, 5, 9, 7),
  caissier: 'Zoé',
  totalTTC: 46.9,
  totalTVA: 1.91,
  totalHT: 44.99,
  annule: false,
  motifAnnulation: null,
  remise: 5.2,
  remiseType: 'pourcentage',
  remiseValeur: 10,
  remiseLibelle: 'Fidélité',
  lignes: [
    {
      article: { libelle: 'Menu à emporter' },
      quantite: 2,
      prixUnitaire: 18,
      prixTotal: 44,
      tauxTVA: 2.6,
      sousArticles: [
        { libelle: 'Bière 33cl', quantite: 1, prixUnitaire: 4, tauxTVA: 8.1, montantTTC: 8 },
        { libelle: 'Sans sel', quantite: 1, prixUnitaire: 0, tauxTVA: 2.6, montantTTC: 0 },
      ],
    },
    { ...cafe, quantite: 2, prixTotal: 8.1, remise: 0.9 },
  ],
  paiements: [{ montant: 50, typePaiement: 'normal' }],
};

// The VAT rows carry their share of the discount: 36.00 x 46.90 / 52.10 is 32.41 at 2.6%, and
// 16.10 becomes 14.49 at 8.1%, which again make 46.90. The free option gets no line.
test('a sale reads as its receipt, and every amount on it adds up', () => {
  writeSettings({ nom_entreprise: 'Café du Pré', adresse_entreprise: 'Rue 1\n\n1000 Lausanne' });
  const text = preview({});
  expect(text).toEqual([
    '                  Café du Pré',
    '                     Rue 1',
    '                 1000 Lausanne',
    '-'.repeat(48),
    '05/03/2025 09:07                  TICKET 01-0042',
    'VENDEUR : Zoé',
    '-'.repeat(48),
    '2 Menu à emporter            18.00 36.00 CHF (A)',
    '  2x Bière 33cl                     8.00 CHF (B)',
    '2 Café                         4.05 8.10 CHF (B)',
    '  Remise: -0.90 CHF (10%)',
    '-'.repeat(48),
    'SOUS-TOTAL                             52.10 CHF',
    'FIDÉLITÉ (10%)                         -5.20 CHF',
    '-'.repeat(48),
    'TOTAL TTC                              46.90 CHF',
    '-'.repeat(48),
    'Paiement',
    'Paiement                               50.00 CHF',
    'RETOUR ESPECES:                         3.10 CHF',
    '-'.repeat(48),
    'TVA',
    'CODE   TAUX      TTC       HT                TVA',
    '(A)    2.6%      32.41     31.59            0.82',
    '(B)    8.1%      14.49     13.40            1.09',
    '-'.repeat(48),
    "Nombre d'articles  :                           4",
    '            Merci de votre visite !',
    expect.stringMatching(/^ +Quillora POS - V\d/),
    '',
  ]);
  // Two ends of 9 characters leave 14 spaces on a sheet of 32.
  expect(preview({}, 32)).toContain('TOTAL TTC              46.90 CHF');
});

test('a cancelled sale whose article is gone, and a card refund, still read as what they were', () => {
  expectConsole('Ligne de ticket invalide');
  const text = preview({
    annule: true,
    motifAnnulation: 'Ticket en double',
    lignes: [{ ...cafe, article: null, quantite: 1, prixTotal: 4.5 }],
    paiements: [
      { montant: 50 },
      {
        montant: -50,
        typePaiement: 'retour',
        recusCB: [{ receiptClient: 'CRÉDIT\n\n  50.00', receiptMerchant: 'COMMERCANT' }],
      },
      { montant: 1, recusCB: [{ receiptMerchant: 'COMMERCANT' }] },
    ],
  });
  expect(text.slice(2, 5)).toEqual([
    '                 *** ANNULÉ ***',
    '            Motif: Ticket en double',
    '='.repeat(48),
  ]);
  expect(text).toContain('Article invalide');
  // The empty line inside the terminal's receipt is dropped, while the spaces that indent its
  // amount stay.
  const from = text.indexOf('TICKETS TPE');
  expect(text.slice(from, from + 5)).toEqual([
    'TICKETS TPE',
    'Ticket TPE CREDIT/REVERSAL 1',
    'CRÉDIT',
    '  50.00',
    '-'.repeat(48),
  ]);
  // Holds both for a merchant copy beside a customer copy and for one that stands alone.
  expect(text).not.toContain('COMMERCANT');
});

test('a line with a mark is shown so, without it', () => {
  // The second line holds two marks. "small" comes before "bold" in STYLES, so it decides the
  // style, and the inner mark stays in the text.
  expect(sheetRows('plain\n<small>a <bold>b</bold></small>')).toEqual([
    { text: 'plain', style: 'normal' },
    { text: 'a <bold>b</bold>', style: 'small' },
  ]);
});
