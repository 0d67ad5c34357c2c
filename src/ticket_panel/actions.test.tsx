// @vitest-environment jsdom

import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startNetworkPrinter } from '../../fakes/printer/startNetworkPrinter';
import { SuiteService } from '../cart/courses/SuiteService';
import { cartOperation } from '../cart/operation/cartOperation';
import type { PaymentEntry } from '../cart/paiements/PaymentEntry';
import { paiementActions } from '../cart/paiements/paiementStore';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { RealmService } from '../data/RealmService';
import { PaiementProvider } from '../payment/PaiementProvider';
import { TicketFinalizationService } from '../payment/TicketFinalizationService';
import { TicketLoadingService } from '../payment/TicketLoadingService';
import { ModePaiementService } from '../payment_modes/ModePaiementService';
import { KitchenToasts } from '../printing/KitchenToasts';
import { PrintRelayService } from '../printing/PrintRelayService';
import { TicketProvider } from '../sale/start/TicketProvider';
import { AroundScreen } from '../testing/AroundScreen';
import { addArticle } from '../testing/addArticle';
import { addPlan } from '../testing/addPlan';
import { addPrinter } from '../testing/addPrinter';
import { changeElsewhere } from '../testing/changeElsewhere';
import { expectConsole } from '../testing/expectConsole';
import { findButton } from '../testing/findButton';
import { forgetSale } from '../testing/forgetSale';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { readPrint } from '../testing/readPrint';
import { resizeWindow } from '../testing/resizeWindow';
import { saveOrder } from '../testing/saveOrder';
import { sellElsewhere } from '../testing/sellElsewhere';
import { writeSettings } from '../testing/writeSettings';
import { slipsUnderWay } from '../tickets/sent/slipsUnderWay';
import { TicketService } from '../tickets/TicketService';
import { TicketPanel } from './TicketPanel';

expectConsole("Bon pour l'imprimante cuisine abandonné", 'Impression pour le centre cuisine impossible');
// On a busy machine a notice that hangs is given up only while a later test runs.
expectConsole('⚠️ Notification centres');

/**
 * Kept as a function, so each cart() reads the present state instead of one from the start.
 */
const cart = ticketStore.getSnapshot;
const lines = () => cart().items.map(({ article, quantity, total }) => [article.nom, quantity, total]);
/**
 * Sorted as text, so the expectations don't depend on the order in which the tickets are stored.
 */
const orders = () =>
  TicketService.getAllTickets()
    .map(({ table, totalTTC }) => `${table}: ${totalTTC}`)
    .sort();
const onTicketSaved = vi.fn();

let register: TestRegister;
let cuisine: Awaited<ReturnType<typeof startNetworkPrinter>>;
beforeEach(async () => {
  [register, cuisine] = await Promise.all([freshRegister(), startNetworkPrinter()]);
  // The service itself holds this value, so it would outlive the register of the test before.
  TicketService._lastTicketDateCache = null;
  resizeWindow(1280, 800);
  writeSettings({ gestion_suites_active: 'true' });
  addPrinter('cuisine', cuisine);
  const realm = RealmService.getRealm();
  const now = new Date();
  // The production centre that add() links each family to; it sends the dishes to the fake kitchen
  // printer, one slip at a time.
  realm.write(() =>
    realm.create('CentreProduction', {
      ...{ id: 'cuisine', libelle: 'cuisine', imprimanteId: 'cuisine', actif: true, nombreTickets: 1 },
      ...{ espacementEntete: 0, unArticleParBon: false, neParCumulerArticles: false },
      ...{ imprimerQuantitesSousArticles: false, imprimerNomCentre: false, imprimerDateHeure: false },
      ...{
        imprimerNomVendeur: false,
        imprimerSeparateurPlats: false,
        dateCreation: now,
        dateModification: now,
      },
    }),
  );
});
// The order matters: the panel is unmounted first, then printing runs out, and only then do the
// register and its printer go.
afterEach(async () => {
  cleanup();
  await TicketFinalizationService.attendreImpressions();
  // Waits until no slip record is left, so that no slip of this test is still to be printed when
  // the register closes.
  await vi.waitFor(() => expect(RealmService.getRealm().all('BonProduction').count()).toBe(0));
  forgetSale();
  vi.restoreAllMocks();
  // This mock is shared by the whole module; without clearing, its call counts would add up from
  // test to test.
  onTicketSaved.mockClear();
  // What still prints needs its printer.
  await register.close();
  await cuisine.stop();
});

/**
 * Puts an article into the cart, with the id serving as its name and its family too. A niveauSuite
 * of 0 stands for no course to call.
 */
function add(id: string, prix: number, quantity = 1, niveauSuite = 0): void {
  const realm = RealmService.getRealm();
  const article = addArticle(id, prix);
  realm.write(() => {
    const famille = realm.createOrUpdate('Famille', { id, libelle: id, centresProduction: ['cuisine'] });
    realm.createOrUpdate('Article', { id, famille });
  });
  // Has to come before addItem, which isn't told the level itself.
  ticketActions.setNiveauCourant(niveauSuite);
  ticketActions.addItem(article, quantity, null, { tauxTva: 8.1 });
}

/** Stores the cart on this table and opens it again, once the kitchen has its slip. */
async function serve(table: string, ...paid: readonly PaymentEntry[]): Promise<string> {
  const id = await saveOrder(table, paid);
  await TicketFinalizationService.attendreImpressions();
  // Only after the wait above is the first slip surely among the jobs; emptying them now leaves
  // slips() with what the test itself causes.
  cuisine.jobs.length = 0;
  // Loaded before the panel renders, so each test starts with the stored order open.
  TicketLoadingService.loadPendingTicketForTable(table);
  render(
    <AroundScreen>
      <TicketProvider>
        <PaiementProvider>
          <TicketPanel onTicketSaved={onTicketSaved} />
        </PaiementProvider>
      </TicketProvider>
      <KitchenToasts />
    </AroundScreen>,
  );
  return id;
}

/** Presses one after the other. */
async function press(...names: readonly string[]): Promise<void> {
  // Each press has its own act, so its updates are on screen before the next name is looked up.
  // That lets one call walk through a dialog that its first name opens.
  for (const name of names) await act(async () => void fireEvent.click(findButton(name)));
}
/**
 * Both clicks go to the same button within one act, like a double tap that is faster than the
 * screen.
 */
async function pressTwice(name: string): Promise<void> {
  const button = findButton(name);
  await act(async () => {
    fireEvent.click(button);
    fireEvent.click(button);
  });
}
/** Opens the first line, then presses. */
async function pressInLine(...names: readonly string[]): Promise<void> {
  await act(async () => void fireEvent.click(screen.getAllByLabelText(/^Modifier l'article/)[0]!));
  await press(...names);
}
/**
 * Polls the whole body, since dialogs and toasts may stand outside the panel. A part of the text
 * is enough.
 */
const told = (text: string) => vi.waitFor(() => expect(document.body.textContent).toContain(text));
/**
 * One array per print job, reduced to the lines with a number before one of four dishes and those
 * with SUITE. Other dishes, such as café, don't show up here. Markup in angle brackets is cut off
 * last.
 */
const slips = () =>
  cuisine.jobs.map((job) =>
    readPrint(job)
      .split('\n')
      .filter((line) => /\d.*(bière|vin|salade|steak)|SUITE/i.test(line))
      .map((line) => line.replace(/<[^>]*>/g, '').trim()),
  );

test('units are offered, and join those that were offered before', async () => {
  add('bière', 4.2, 5);
  await serve('5');
  // The count starts at the line's 5; three steps down leave 2 to offer. The other 3 at 4.20 still
  // cost 12.60.
  await pressInLine('Offrir', 'Diminuer', 'Diminuer', 'Diminuer', 'Offrir (2)');
  await told('2 article(s) offert(s) !');
  expect(lines()).toEqual([
    ['bière', 3, 12.6],
    ['bière', 2, 0],
  ]);
  // The first line holds 3, so two steps down offer 1 more. It joins the offered line: 3 units
  // with 12.60 off, and 2 left to pay at 8.40.
  await pressInLine('Offrir', 'Diminuer', 'Diminuer', 'Offrir');
  expect(cart()).toMatchObject({ total: 8.4, items: [{ quantity: 2 }, { quantity: 3, remise: 12.6 }] });
});

test('a discount takes the place of the one before, and follows the quantity', async () => {
  add('cidre', 4.9, 3);
  await serve('5');
  // 3 times 4.90 is 14.70; 10% of it is 1.47, which the cart holds as 1.45, a multiple of 0.05.
  // That leaves 13.25.
  await pressInLine('Remise', '1', '0', 'Appliquer');
  await told('Remise de 10% appliquée !');
  expect(cart().items).toMatchObject([{ total: 13.25, remise: 1.45, commentaire: null }]);
  // The percentage is taken anew from 19.60: 1.96 becomes 1.95, which leaves 17.65.
  await pressInLine('Augmenter', 'Sauvegarder');
  expect(lines()).toEqual([['cidre', 4, 17.65]]);
  // 19.60 less 2.00 is 17.60; had the 10% stayed as well, it would be 15.65.
  await pressInLine('Remise', 'Montant (CHF)', '2', 'Appliquer');
  await told('Remise de 2.00 CHF appliquée !');
  expect(lines()).toEqual([['cidre', 4, 17.6]]);
});

test('dishes move to another table with what the cart holds stored first, and the kitchen is told once', async () => {
  add('bière', 6, 3);
  await serve('5');
  // Added after the order was stored, so the wine is in the cart only.
  act(() => add('vin', 5));
  await pressInLine('Transférer', 'C', '2', 'Ajouter', '8');
  await pressTwice('Transférer');
  await told('Article transféré vers table 8 (2x)');
  // Two beers at 6 make 12 on table 8. The third beer and the wine make 11 on table 5, which shows
  // that the wine was stored, and moved only once despite the double tap.
  expect(orders()).toEqual(['5: 11', '8: 12']);
  expect(lines()).toEqual([
    ['bière', 1, 6],
    ['vin', 1, 5],
  ]);
  // Counted over all jobs together: neither the storing nor the move may print the wine a second
  // time.
  expect(
    slips()
      .flat()
      .filter((line) => /vin/i.test(line)),
  ).toHaveLength(1);
});

test('while the kitchen’s printer hangs, dishes wait to move but the register sells; who gives up moves none', async () => {
  add('bière', 6, 2);
  const id = await serve('5');
  let giveUp = () => {};
  // Registers a slip for this order that stays under way until giveUp is called, as with a printer
  // that doesn't answer.
  slipsUnderWay.add(
    id,
    new Promise<void>((resolve) => {
      giveUp = resolve;
    }),
  );
  await pressInLine('Transférer', 'Ajouter', '8', 'Transférer');
  // The waiting transfer must not hold the cart operation, or nothing could be sold meanwhile.
  expect(cartOperation.isRunning()).toBe(false);
  await press('Annuler');
  // The slip ends only after the dialog was cancelled, so a transfer that ignored the cancelling
  // would go through now and change the 12 on table 5.
  await act(async () => giveUp());
  await act(() => slipsUnderWay.ended(id));
  expect(orders()).toEqual(['5: 12']);
});

test('a whole table moves into the order of another one, with the money just taken; a new one has nothing to move', async () => {
  add('steak', 30);
  await saveOrder('8');
  add('bière', 6);
  await serve('5');
  // Neither the wine nor the payment of 4 is in the stored order of table 5; both have to reach
  // table 8 from the cart.
  act(() => {
    add('vin', 5);
    paiementActions.addPaiement({ montant: 4, modePaiement: { id: 'cash' } });
  });
  // Typing 0 and then 8 means table 8, as the question that follows shows.
  await press('Actions', 'Transfert de table', '0', '8', 'Transférer');
  await told('La table 8 contient déjà');
  await press('Fusionner');
  await told('Table 5 fusionnée vers 8');
  // 30 from table 8, 6 from table 5 and the 5 just added make 41 in a single order.
  expect(orders()).toEqual(['8: 41']);
  expect(TicketService.getAllTickets()[0]!.paiements.map(({ montant }) => montant)).toEqual([4]);
  expect(cart()).toMatchObject({ items: [], tableNumber: null, currentPendingTicketId: null });
  expect(onTicketSaved).toHaveBeenCalledOnce();

  // The cart only carries the number 3 here and was never stored, so there is no order to
  // transfer. The cart and table 8 must stay as they are.
  act(() => {
    add('vin', 5);
    ticketActions.setTable('3');
  });
  await press('Actions', 'Transfert de table', 'Transférer');
  await told('Veuillez saisir une table de destination');
  await press('8', 'Transférer');
  await told('Aucun ticket en attente trouvé pour la table 3');
  expect(lines()).toEqual([['vin', 1, 5]]);
  expect(orders()).toEqual(['8: 41']);
});

test('an order that was sold elsewhere while its next table is typed leaves the cart, and its dialog closes', async () => {
  add('bière', 6);
  await serve('5');
  await press('Actions', 'Transfert de table', '8');
  // The sale comes while the dialog is open with its table typed, so the press after it acts on an
  // order that is no longer open.
  act(() => sellElsewhere(cart().currentPendingTicketId!));
  await press('Transférer');
  expect(cart()).toMatchObject({ items: [], tableNumber: null, currentPendingTicketId: null });
  expect([screen.queryByRole('dialog'), screen.queryByRole('alert')]).toEqual([null, null]);
});

test('guests move to a table whose name no key can write', async () => {
  writeSettings({ plan_salle_active: 'true' });
  // T4 is pressed as one button with that name, not typed key by key.
  addPlan({ Salle: ['5', '6'], Terrasse: ['T4'] });
  add('bière', 6);
  await serve('5');
  await press('Actions', 'Transfert de table', 'T4', 'Transférer');
  await told('Table transférée: 5 > T4');
  expect(orders()).toEqual(['T4: 6']);
});

test('a course is called after the order was stored, and counts as called only once the kitchen has it', async () => {
  add('café', 4);
  add('salade', 9, 1, 1);
  add('steak', 30, 1, 2);
  const id = await serve('5');
  // With course 1 recorded as called, the steak's course 2 is next; the café, at level 0, is never
  // offered.
  await act(() => SuiteService.recordSuiteAppelee(id, 1));
  // Only the first sending fails; later ones go to the real method and reach the fake printer.
  const send = vi.spyOn(PrintRelayService, '_sendOnce').mockResolvedValueOnce(false);
  await press('Appeler la suite 2');
  await waitFor(() => expect(send).toHaveBeenCalled());
  await act(() => slipsUnderWay.ended(id));
  // Checked only after the order's slips have ended, since a missing text proves nothing while the
  // call is still running. The cart is empty by then: the order was stored although the call
  // failed.
  expect(screen.queryByText('Suite 2 appelée en cuisine')).toBeNull();
  expect(SuiteService.getNextSuiteToCall(id)).toBe(2);
  expect(lines()).toEqual([]);

  cuisine.jobs.length = 0;
  act(() => void TicketLoadingService.loadPendingTicketForTable('5'));
  act(() => add('vin', 5));
  await pressTwice('Appeler la suite 2');
  await told('Suite 2 appelée en cuisine');
  // The wine, new in the cart, is stored and printed before the course is called. The double tap
  // adds no third job.
  expect(slips()).toEqual([['1x VIN'], ['!!! DEMANDE SUITE 2 - A SUIVRE 2 !!!', '1x STEAK']]);
  expect(SuiteService.getNextSuiteToCall(id)).toBeNull();
  // Once for the call that failed, as its order was stored all the same, and once for the double
  // tap.
  expect(onTicketSaved).toHaveBeenCalledTimes(2);
});

test('who pays before a course was called is told so, by the payment dialog or after a single tap', async () => {
  await ModePaiementService.ensureOfflineDefaultPaymentModes();
  writeSettings({ auto_print_ticket: 'false' });
  add('steak', 30);
  // The ices belong to course 1, which is never called here, so both ways of paying have to
  // mention it.
  add('glace', 9, 2, 1);
  vi.spyOn(TicketFinalizationService, '_openDrawerForCashPayment').mockResolvedValue();
  await serve('5');
  await press('Encaissement');
  await told('Pas encore appelé : À suivre 1');
  await press('Fermer');
  await press('PaiementEspèces');
  await told('Table 5 · À demander en cuisine : À suivre 1');
});

test('whoever takes money while the device is gone reads that nothing can be stored, in either way', async () => {
  expectConsole('Realm est fermé', 'The device is gone');
  await ModePaiementService.ensureOfflineDefaultPaymentModes();
  add('steak', 30);
  await serve('5');
  // The device goes only after the order is open, so the cart still holds the steak when the
  // payment is refused.
  await register.loseDevice();
  const refusal = "La caisse ne peut rien enregistrer pour l'instant";
  await press('PaiementEspèces');
  await told(refusal);
  await press('Fermer', 'Encaissement', 'Payer');
  await told(refusal);
  expect(cart().items).toHaveLength(1);
  // Opens the database again, because the teardown reads from it.
  await RealmService.init();
});

test('a dish that was made without a table isn’t offered to be called at one', async () => {
  add('salade', 9, 1, 1);
  const id = await saveOrder(null);
  await TicketFinalizationService.attendreImpressions();
  TicketLoadingService.loadPendingTicketWithoutTable(id);
  // Stores the loaded order once more, now at table 5, so its salad was made before it had a
  // table.
  await serve('5');
  expect(screen.queryByText('Appeler la suite 1')).toBeNull();
  // A new dish of the same course 1 hasn't been made yet, so the course is offered again.
  act(() => add('steak', 30, 1, 1));
  await told('Appeler la suite 1');
});

test('a table is deleted with its last line, but never with money on it nor when that fails', async () => {
  add('bière', 6);
  await serve('5');
  // This payment is in the cart only, and it is enough to block the deletion.
  act(() => paiementActions.addPaiement({ montant: 2, modePaiement: { id: 'cash' } }));
  await pressInLine('Supprimer');
  await told('Un paiement est enregistré');
  act(() => paiementActions.resetPaiements());

  // A false result stands for a deletion that failed: an error is shown and the line has to stay
  // in the cart.
  const deleting = vi.spyOn(TicketService, 'deleteTicket').mockResolvedValue(false);
  await press('Supprimer', 'Supprimer article + table');
  await told('Erreur');
  expect(lines()).toHaveLength(1);
  deleting.mockRestore();

  await pressInLine('Supprimer', 'Supprimer article + table');
  await told('Table 5 supprimée (dernier article retiré).');
  await told('Table 5 · Ne plus préparer : 1x BIÈRE');
  expect(orders()).toEqual([]);
  expect(cart()).toMatchObject({ items: [], tableNumber: null, currentPendingTicketId: null });

  // The next guest's beer isn't written over an order that waited without a table.
  act(() => add('bière', 6));
  // Stored without a table, so the button and the message speak of a ticket instead of a table.
  const id = await saveOrder(null);
  act(() => void TicketLoadingService.loadPendingTicketWithoutTable(id));
  await pressInLine('Supprimer', 'Supprimer article + ticket');
  await told('Ticket en attente supprimé (dernier article retiré).');
  expect(orders()).toEqual([]);
  expect(cart()).toMatchObject({ items: [], currentPendingTicketId: null });
});

test('an order is deleted once its advance was given back, and never left with it', async () => {
  add('gâteau', 45);
  await serve('5', { montant: 15, modePaiement: { id: 'cash' } });
  await pressInLine('Supprimer');
  await told('Un paiement est enregistré');
  // Takes the advance out of the cart while the stored order still has it. Discarding the changes
  // is refused in that state, so the gâteau stays open until the order is deleted.
  act(() => paiementActions.removePaiement(0));
  await press('Annuler', 'Désélectionner table', 'Annuler les modifications');
  await told('Un paiement du panier en cours a été supprimé');
  expect(lines()).toHaveLength(1);
  await pressInLine('Supprimer', 'Supprimer article + table');
  await told('Table 5 supprimée (dernier article retiré).');
  expect(orders()).toEqual([]);
});

// The last entry is what remains afterwards: a sold order is still listed with its 6, and a copied
// portion brings it to 12.
test.each([
  ['was sold', (id: string) => sellElsewhere(id), ['5: 6']],
  [
    'has more dishes',
    (id: string) =>
      changeElsewhere(id, ({ portions }) => ({ portions: [...portions, { ...portions[0]!, id: 'more' }] })),
    ['5: 12'],
  ],
])('an order that %s elsewhere while the operator is asked isn’t deleted', async (_, change, left) => {
  add('bière', 6);
  const id = await serve('5');
  await pressInLine('Supprimer');
  // The order changes between the question and its answer, so the deletion has to check it again
  // at the press.
  await act(async () => change(id));
  await press('Supprimer article + table');
  expect(document.body.textContent).not.toContain('supprimée');
  expect(orders()).toEqual(left);
});

test('the cart is offered what makes sense for it, and shows the discount that it has', async () => {
  const realm = RealmService.getRealm();
  const dates = { dateCreation: new Date(), dateModification: new Date() };
  const remise = { libelle: 'Personnel', type: 'pourcentage', valeur: 12.5, actif: true, ordre: 1 };
  realm.write(() => void realm.create('Remise', { id: 'staff', ...remise, ...dates }));
  const isThere = (name: string) => screen.queryByText(name) !== null;
  // Strips private use characters, which icon fonts use for their glyphs, so that only the label
  // is compared.
  const checked = () =>
    screen
      .getAllByRole('radio', { checked: true })
      .map(({ textContent }) => textContent.replace(/\p{Co}/gu, ''));
  add('bière', 6);
  await serve('5');
  await press('Actions');
  expect(['Imprimer Note', 'Séparer la note', 'Effacer le ticket'].map(isThere)).toEqual([true, true, false]);
  await act(async () => void fireEvent.click(screen.getByText('Personnel (12.5%)')));
  // 12.5% of 6 is 0.75, which leaves 5.25.
  expect(cart().total).toBe(5.25);
  await press('Actions');
  expect(checked()).toContain('Personnel (12.5%)');
  await act(async () => void fireEvent.click(screen.getByText('Remise manuelle')));
  // 50% of the full 6 gives 3: the manual discount replaces the one of 12.5% and isn't taken from
  // 5.25.
  await press('5', '0', 'Appliquer');
  expect(cart()).toMatchObject({ total: 3, remiseGlobale: { libelle: 'Remise manuelle' } });

  // An empty payload leaves a cart without order or table: it can be cleared, but there is no
  // table to transfer.
  act(() => void ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} }));
  await press('Actions');
  expect(['Transfert de table', 'Effacer le ticket', 'Remise manuelle'].map(isThere)).toEqual([
    false,
    true,
    true,
  ]);
  // The refund is the only line, so the total is negative, and the manual discount goes from the
  // open menu.
  act(() => add('consigne rendue', -2));
  expect(isThere('Remise manuelle')).toBe(false);
});

test('before a bill is split, the kitchen gets what its printer refused: parts print no slips', async () => {
  expectConsole("Erreur lors de l'impression des tickets de production");
  add('steak', 30, 2);
  // Set before serve, so the slip that is refused is the one from storing the order.
  vi.spyOn(PrintRelayService, '_sendOnce').mockResolvedValueOnce(false);
  await serve('5');
  await press('Actions', 'Séparer la note');
  await told('Produits à séparer');
  // serve emptied the jobs, so this slip was printed on the way to the split.
  expect(slips()).toEqual([['2x STEAK']]);
  await press('Remettre en attente', 'Actions', 'Séparer la note');
  await told('Produits à séparer');
  // The second split finds the steaks already printed and sends nothing more.
  expect(slips()).toHaveLength(1);
});
