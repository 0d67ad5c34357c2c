/*
 * Sells, bills and copies card receipts on a fresh register, then compares what reached a fake
 * network printer with readable text. Most checks travel the whole way: data goes in through the
 * cart or a stored ticket, the print goes out, and the bytes that arrived are turned back into
 * text with markers for bold, size and cut. One test skips the printer and reads the generated
 * receipt directly. The tests share the register and printer that are set up anew before each of
 * them, so print numbers start again at 1. Within a test the order matters, because stored print
 * counts decide what the next print says.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startNetworkPrinter } from '../../fakes/printer/startNetworkPrinter';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { DeviseService } from '../data/money/DeviseService';
import { RealmService } from '../data/RealmService';
import { TicketFinalizationService } from '../payment/TicketFinalizationService';
import { addPrinter } from '../testing/addPrinter';
import { expectConsole } from '../testing/expectConsole';
import { forgetSale } from '../testing/forgetSale';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { readPrint } from '../testing/readPrint';
import { writeSettings } from '../testing/writeSettings';
import { TicketService } from '../tickets/TicketService';
import { PrintRelayService } from './PrintRelayService';
import { generateTicketContent } from './receipts/generateTicketContent';
import { TicketPrintService } from './TicketPrintService';

/**
 * Taking the methods off the object works because none of them uses this; a method that did would
 * lose it here.
 */
const { printTicket, printProvisionalNote, printMerchantReceipt } = TicketPrintService;

let register: TestRegister;
let printer: Awaited<ReturnType<typeof startNetworkPrinter>>;
beforeEach(async () => {
  // Only Date is replaced, so network traffic and timeouts keep running in real time. Months count
  // from 0: the 2 is March, which the receipts show as 12/03/2025 10:05.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2025, 2, 12, 10, 5) });
  register = await freshRegister();
  printer = await startNetworkPrinter();
  forgetSale();
  // Comes last because it needs both the fresh register to store the record in and the started
  // printer to point at. The id caisse is used again below to change the width.
  addPrinter('caisse', printer);
});
afterEach(async () => {
  vi.useRealTimers();
  // Puts PrintRelayService.print back, so that a spied answer can't leak into the next test.
  vi.restoreAllMocks();
  await register.close();
  await printer.stop();
});

/**
 * Asks for the realm at each call instead of keeping one, since the register behind it is replaced
 * before each test.
 */
const realm = () => RealmService.getRealm();
/**
 * The count is how many prints have ended since the test began, starting at 1, hence the index
 * count - 1. An earlier print that was not expected would shift the numbers.
 */
const lastPrint = async (count: number) => readPrint((await printer.ended(count))[count - 1]!);

test('a sale prints its receipt, and once more as a copy on a narrower roll', async () => {
  // The register code 3 shows up as the prefix in ticket number 03-0001.
  writeSettings({
    code_caisse: '3',
    nom_entreprise: 'Chez Zoé',
    adresse_entreprise: 'Rue du Lac 1\n1000 Lausanne',
  });
  realm().write(() =>
    realm().create('ModePaiement', {
      id: 'cash',
      libelle: 'Espèces',
      type: 'especes',
      actif: true,
      ordre: 0,
      icone: 'cash',
      dateCreation: new Date(),
      dateModification: new Date(),
    }),
  );
  // The quantity is per dish: two burgers make 2x FROMAGE at 3.00. It keeps its own rate of 2.6 %
  // although the burger is sold at 8.1 %.
  const fromage = { libelle: 'FROMAGE', prixUnitaire: 1.5, quantite: 1, tauxTva: 2.6 };
  const article = { id: 'burger', nom: 'Burger', prix: 14.5, sousArticles: [fromage] };
  ticketStore.dispatch({ type: 'ADD_ITEM', payload: { article, quantity: 2, tauxTva: 8.1 } });
  ticketActions.addItem({ id: 'eau', nom: 'Eau minerale', prix: 4.35 }, 3, null, { tauxTva: 2.6 });
  // The lines add up to 29.00 + 3.00 + 13.05 = 45.05. Seven percent of that is 3.1535, printed as
  // 3.15, which leaves 41.90 to pay.
  ticketActions.setRemiseGlobale({ type: 'pourcentage', valeur: 7, libelle: '7 %' });
  const { items, total, tax, subtotal, montantRemise } = ticketStore.getSnapshot();
  // Finalizing starts the receipt by itself; printTicket is not called before the first print is
  // read. The change given is 50.00 - 41.90 = 8.10.
  const ticket = await TicketFinalizationService.finalizeTicket({
    items,
    total,
    tax,
    subtotal,
    montantRemise,
    cartId: null,
    skipProduction: true,
    paiements: [{ montant: 50, modePaiement: { id: 'cash' } }],
    renduMonnaie: 8.1,
  });
  // The discount is spread over the VAT rates. At 2.6 %: 16.05 less 7 % is 14.93, of which 14.55
  // is net and 0.38 tax. At 8.1 %: 29.00 becomes 26.97, split into 24.95 and 2.02. The two gross
  // amounts add up to 41.90 again. The article count is 2 + 3 = 5, without the cheese.
  expect(await lastPrint(1)).toMatchInlineSnapshot(`
    "<reset><<b><tall>                    Chez Zoe<1></b>
    <                  Rue du Lac 1
    <                 1000 Lausanne
    ------------------------------------------------
    12/03/2025 10:05                  TICKET 03-0001
    <VENDEUR : Vendeur
    ------------------------------------------------
    2 Burger                     14.50 29.00 CHF (B)
      2x FROMAGE                        3.00 CHF (A)
    3 Eau minerale                4.35 13.05 CHF (A)
    ------------------------------------------------
    SOUS-TOTAL                             45.05 CHF
    REMISE                                 -3.15 CHF
    ------------------------------------------------
    <<b><tall>TOTAL TTC                              41.90 CHF<1></b><
    ------------------------------------------------
    <<b><tall>Paiement<1></b>
    ESPECES                                50.00 CHF
    RETOUR ESPECES                         -8.10 CHF
    ------------------------------------------------
    <<b>TVA</b>
    <s><b>CODE   TAUX      TTC       HT                TVA</b></s>
    <s>(A)    2.6%      14.93     14.55            0.38</s>
    <s>(B)    8.1%      26.97     24.95            2.02</s>
    ------------------------------------------------
    Nombre d'articles  :                           5
    <             Quillora POS - V1.7.5



    <cut>"
  `);
  realm().write(() => {
    // Going from 48 to 32 columns shortens the long name to "Eau mineral", so that quantity,
    // prices and VAT letter still fit on one line.
    realm().find('Imprimante', 'caisse')!.largeurCaracteres = 32;
  });
  // The first receipt has reached the printer by now, but its count is kept only after the print
  // has answered. Without this wait the next print could miss that count and not call itself
  // number 2.
  await TicketFinalizationService.attendreImpressions();
  expect(await printTicket(ticket)).toBe(true);
  expect(await lastPrint(2)).toMatchInlineSnapshot(`
    "<reset><<b><tall>            Chez Zoe<1></b>
    <          Rue du Lac 1
    <         1000 Lausanne
    --------------------------------
    12/03/2025 10:05  TICKET 03-0001
    <<b>        ** DUPLICATA **</b>
    Impression ticket             #2
    <VENDEUR : Vendeur
    --------------------------------
    2 Burger     14.50 29.00 CHF (B)
      2x FROMAGE        3.00 CHF (A)
    3 Eau mineral 4.35 13.05 CHF (A)
    --------------------------------
    SOUS-TOTAL             45.05 CHF
    REMISE                 -3.15 CHF
    --------------------------------
    <<b><tall>TOTAL TTC              41.90 CHF<1></b><
    --------------------------------
    <<b><tall>Paiement<1></b>
    ESPECES                50.00 CHF
    RETOUR ESPECES         -8.10 CHF
    --------------------------------
    <<b>TVA</b>
    <s><b>COD  TAUX  TTC   HT          TVA</b></s>
    <s>(A)  2.6%  14.93 14.55      0.38</s>
    <s>(B)  8.1%  26.97 24.95      2.02</s>
    --------------------------------
    Nombre d'articles  :           5
    <     Quillora POS - V1.7.5



    <cut>"
  `);
});

/**
 * The VAT letters go by the rates on the ticket at hand: 8.1 % stands alone here and gets A, while
 * beside 2.6 % in the sale above it gets B.
 */
const burger = { quantite: 1, article: { libelle: 'Burger' }, prixUnitaire: 20, prixTotal: 20, tauxTVA: 8.1 };

test('a receipt tells everything that can be told of a sale', async () => {
  // The header lines test tolerance: outer spaces are trimmed, the blank line takes no room, and
  // the unknown emphasis blink prints as plain text.
  writeSettings({
    devise_defaut: 'CHF',
    print_total_ttc_eur_enabled: 'true',
    ticket_header_layout_v1: JSON.stringify({
      lines: [
        { text: ' Chez Zoé ', align: 'center', emphasis: 'doubleWidth' },
        { text: ' ' },
        { text: 'Tél. 021', align: 'right', emphasis: 'blink' },
      ],
    }),
  });
  ConfigurationManagerService.updateHeaderConfigurations({ message_accueil: 'À bientôt !' });
  // The rate is the worth of one euro in francs, so the total is divided by it: 18.00 / 0.95 =
  // 18.95 EUR. A payment is multiplied instead: 10.00 x 0.95 = 9.50 CHF.
  DeviseService.createDevise({ code: 'EUR', libelle: 'Euro', symbole: '€', tauxChange: 0.95 });
  const paid = { typePaiement: 'normal', modePaiementId: null };
  // No printer and no print number are passed, so the text comes out 32 columns wide and without a
  // copy mark. The tip doesn't count towards the price: 9.50 + 9.00 - 18.00 gives 0.50 in change,
  // not 5.50. The second card receipt has only the merchant's text, which is printed in its place.
  const content = generateTicketContent({
    id: 't',
    numero: null,
    dateCreation: new Date(),
    annule: true,
    motifAnnulation: 'Erreur',
    commentaire: 'Sans couverts\r\n\r\n Merci ',
    totalTTC: 18,
    totalTVA: 0,
    totalHT: 20,
    remise: 2,
    remiseType: 'pourcentage',
    remiseValeur: 10,
    remiseLibelle: 'Happy hour',
    lignes: [burger],
    paiements: [
      { ...paid, montant: 9.5, devise: 'eur', montantDevise: 10, tauxChange: 0.95 },
      { ...paid, montant: 9, recusCB: [{ receiptClient: 'VISA\n\n OK' }, { receiptMerchant: 'COPIE' }] },
      { ...paid, montant: 5, typePaiement: 'pourboire' },
    ],
  });
  // The content holds one character per byte. Reading it as latin1 keeps it so, where UTF-8 would
  // turn each character above 127 into two bytes.
  expect(readPrint(Buffer.from(content, 'latin1').toString('hex'))).toMatchInlineSnapshot(`
    "<reset>

    <<b><tall>         *** ANNULE ***<1></b>
    <<b>         Motif: Erreur</b>
    ================================

    <<wide>            Chez Zoe<1>
    <                        Tel. 021
    --------------------------------
    12/03/2025 10:05      TICKET N/A
    <VENDEUR : N/A
    --------------------------------
    <<b>          COMMENTAIRE</b>
    <Sans couverts
    <Merci
    --------------------------------
    1 Burger           20.00 CHF (A)
    --------------------------------
    SOUS-TOTAL             20.00 CHF
    HAPPY HOUR (10%)       -2.00 CHF
    --------------------------------
    <<b><tall>TOTAL TTC              18.00 CHF<1></b><
    <s>                       18.95 EUR</s>
    --------------------------------
    <<b><tall>Paiement<1></b>
    Paiement               10.00 EUR
       EUR 10.00 x 0.9500 = 9.50 CHF
    Paiement                9.00 CHF
    Paiement                5.00 CHF
    RETOUR ESPECES         -0.50 CHF
    --------------------------------
    <<b>TVA</b>
    --------------------------------
    Nombre d'articles  :           1
    --------------------------------
    <<b>TICKETS TPE</b>
    <<b>Ticket TPE ACHAT 1</b>
    <VISA
    < OK
    --------------------------------
    <<b>Ticket TPE ACHAT 2</b>
    <COPIE
    --------------------------------

    <          A bientot !
    <     Quillora POS - V1.7.5



    <cut>"
  `);
});

test('a print counts once it is printed, and a bill tells its copies too', async () => {
  expectConsole("Erreur lors de l'impression de la note provisoire");
  const ticket = { numero: '00-0001', codecaisse: 0, totalTTC: 20, lignes: [], paiements: [] };
  const id = await TicketService.saveTicket(ticket);
  // The dishes stand in the note and not in the stored ticket, whose lines are empty: the bill is
  // written from the note, and the ticket matters for the count.
  const note = { id, table: '12', caissier: 'Anne', lignes: [burger], totalTTC: 20 };
  // Reads the stored ticket again at each call, so it sees what the last print has kept.
  const counted = () => TicketService.getTicketById(id)!.compteurImpressionsNote;
  // The false answer serves one call only. After it, and after the single rejection below, the spy
  // passes calls on to the real print.
  const send = vi.spyOn(PrintRelayService, 'print').mockResolvedValueOnce(false);
  // The array is filled from left to right, so the count is read after the print has answered.
  expect([await printProvisionalNote(note), counted()]).toEqual([false, 0]);
  send.mockRejectedValueOnce(new Error('no paper'));
  expect([await printProvisionalNote(note), counted()]).toEqual([false, 0]);
  expect([await printProvisionalNote(note), counted()]).toEqual([true, 1]);
  // Print 1 is the third attempt, as the two failed ones never reached the printer. They left the
  // count at 0, so this bill is no copy.
  expect(await lastPrint(1)).not.toContain('DUPLICATA');
  // Without an id the stored ticket is found by its number. Its count of 1 makes this print number
  // 2, marked as a copy.
  expect(await printProvisionalNote({ ...note, id: null, numero: '00-0001' })).toBe(true);
  expect(await lastPrint(2)).toMatchInlineSnapshot(`
    "<reset><<b><tall>                    EN-TETE<1></b>
    ------------------------------------------------
    <<b><tall>                      NOTE<1></b>
    <<b>                ** DUPLICATA **</b>
    <<b>              DOCUMENT PROVISOIRE</b>
    ------------------------------------------------
    12/03/2025 10:05                        TABLE 12
    Impression note                               #2
    <VENDEUR : Anne
    ------------------------------------------------
    1 Burger                           20.00 CHF (A)
    ------------------------------------------------
    <<b><tall>TOTAL TTC                              20.00 CHF<1></b><
    ------------------------------------------------



    <cut>"
  `);

  // With neither id nor number no stored ticket can be matched, so there is no count to read or
  // raise: the bill has no copy mark and the count stays at 2.
  expect(await printProvisionalNote({ ...note, id: null })).toBe(true);
  expect(await lastPrint(3)).not.toContain('DUPLICATA');
  expect(counted()).toBe(2);
});

test('the merchant’s receipts are found where payments keep them', async () => {
  // A blank receipt counts as none. Nothing is sent, which is why the next print is still number
  // 1.
  expect(await printMerchantReceipt({ paiements: [{ receiptMerchant: ' ' }, {}] })).toBe(false);
  // The two places a receipt can stand in: on the payment itself, or in its recusCB list. The
  // numbering runs on across payments, giving Recu 1 and Recu 2.
  const paiements = [{ receiptMerchant: 'VISA\nOK' }, { recusCB: [{ receiptMerchant: 'MAESTRO' }] }];
  expect(await printMerchantReceipt({ numero: '03-0001', paiements })).toBe(true);
  expect(await lastPrint(1)).toMatchInlineSnapshot(`
    "<reset><<b><tall>              RECUS COMMERCANT CB<1></b>
    <                 Ticket 03-0001
    ================================================
    <<b>Recu 1</b>
    <VISA
    <OK
    ------------------------------------------------
    <<b>Recu 2</b>
    <MAESTRO
    ------------------------------------------------



    <cut>"
  `);
  // The receipts are the same as those just printed, so the false answer now comes from the
  // missing printer alone.
  realm().write(() => realm().deleteAll('Imprimante'));
  expect(await printMerchantReceipt({ paiements })).toBe(false);
});
