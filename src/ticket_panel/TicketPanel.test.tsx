// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { createRef } from 'react';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { abandonnerPanier } from '../cart/operation/abandonnerPanier';
import { paiementActions, paiementStore } from '../cart/paiements/paiementStore';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { formatDate } from '../data/dates/dateTexts';
import { RealmService } from '../data/RealmService';
import { MultiCaisseSyncService } from '../mesh/MultiCaisseSyncService';
import { SoldElsewhereToasts } from '../mesh/SoldElsewhereToasts';
import { AuthService } from '../operators/AuthService';
import { PaiementProvider } from '../payment/PaiementProvider';
import { TicketFinalizationService } from '../payment/TicketFinalizationService';
import { TicketLoadingService } from '../payment/TicketLoadingService';
import { ModePaiementService } from '../payment_modes/ModePaiementService';
import { platform } from '../platform/platform';
import { TicketProvider } from '../sale/start/TicketProvider';
import { AroundScreen } from '../testing/AroundScreen';
import { addPlan } from '../testing/addPlan';
import { changeElsewhere, deleteElsewhere } from '../testing/changeElsewhere';
import { dragTable } from '../testing/dragTable';
import { drawnComponents } from '../testing/drawnComponents';
import { expectConsole } from '../testing/expectConsole';
import { findButton } from '../testing/findButton';
import { forgetSale } from '../testing/forgetSale';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { layOut } from '../testing/layOut';
import { resizeWindow } from '../testing/resizeWindow';
import { saveOrder } from '../testing/saveOrder';
import { sellElsewhere } from '../testing/sellElsewhere';
import { sellVente } from '../testing/sellVente';
import { writeSettings } from '../testing/writeSettings';
import { TicketService } from '../tickets/TicketService';
import { TicketPanel } from './TicketPanel';
import type { TicketPanelHandle } from './TicketPanelHandle';

/**
 * The function itself, not its result: each `cart()` reads the state of that moment.
 */
const cart = ticketStore.getSnapshot;
/**
 * One triple of name, quantity and line total for each line, in the order of the cart.
 */
const lines = () => cart().items.map(({ article, quantity, total }) => [article.nom, quantity, total]);
/**
 * What is stored, as pairs of table and total. The cart doesn't appear here until it is saved.
 */
const orders = () => TicketService.getAllTickets().map(({ table, totalTTC }) => [table, totalTTC]);
const onTicketSaved = vi.fn();

let register: TestRegister;
// Each test starts on a fresh register. The date cache sits on the service and not in the
// register, so it has to be emptied by hand, and the window goes back to a size in which the
// keypad starts unfolded.
beforeEach(async () => {
  register = await freshRegister();
  TicketService._lastTicketDateCache = null;
  resizeWindow(1280, 800);
});
// The order counts: the components go first, then work still under way is awaited, and the
// register closes last, when nothing should need it any more. The locks live in a map that
// outlasts a test and would otherwise keep table 5 taken.
afterEach(async () => {
  cleanup();
  await TicketFinalizationService.attendreImpressions();
  MultiCaisseSyncService.lockedTables.clear();
  forgetSale();
  vi.restoreAllMocks();
  // The mock is shared by the whole file; without this, `toHaveBeenCalledOnce` would count the
  // calls of earlier tests.
  onTicketSaved.mockClear();
  await register.close();
});

const panel = createRef<TicketPanelHandle>();
/**
 * Can be called before or after the cart is filled, since the stores exist without the panel.
 * Passing false gives a house without tables.
 */
function openPanel(tableManagementEnabled = true): void {
  render(
    <AroundScreen>
      <TicketProvider>
        <PaiementProvider>
          <TicketPanel ref={panel} {...{ tableManagementEnabled, onTicketSaved }} />
          <SoldElsewhereToasts />
        </PaiementProvider>
      </TicketProvider>
    </AroundScreen>,
  );
}

/**
 * The name serves as id as well. The article is created at its first use only, so a later call
 * with another price changes what goes into the cart but not the stored article.
 */
function add(nom: string, prix: number, quantity = 1): void {
  const realm = RealmService.getRealm();
  if (!realm.find('Article', nom))
    realm.write(() =>
      realm.create('Article', {
        ...{ id: nom, libelle: nom, prix, prixType: 'unique', typeArticle: 'normal', actif: true },
        ...{ codesBarre: [], dateCreation: new Date() },
      }),
    );
  ticketStore.dispatch({
    type: 'ADD_ITEM',
    payload: { article: { id: nom, nom, prix }, quantity, tauxTva: 8.1 },
  });
}

/** The cart as an order of this table; the cart is empty afterwards. */
const store = (tableNumber: string | null) => saveOrder(tableNumber, paiementStore.getSnapshot().paiements);

/**
 * The async `act` also lets the promises run that the click has set going, so the next step sees
 * their result.
 */
const press = (name: string) => act(async () => void fireEvent.click(findButton(name)));
/**
 * The keys are names of buttons, so one call can mix digits, actions and answers to dialogs. They
 * are pressed one by one because a button may exist only after the tap before it.
 */
async function type(...keys: string[]): Promise<void> {
  for (const key of keys) await press(key);
}

test('typing draws the entry only, and a new line itself only', () => {
  act(() => {
    add('Café', 3.9);
    add('Thé', 4.2);
  });
  openPanel();
  // The callback's click is the only thing measured; the first drawing of the panel is already
  // over.
  const typing = drawnComponents(() => fireEvent.click(findButton('7')));
  expect(typing).toContain('NumericPad');
  expect(typing).not.toContain('TicketLineRow');
  expect(typing).not.toContain('TicketPanel');

  const adding = drawnComponents(() => act(() => add('Tarte', 6.5)));
  // Exactly one row: the two lines that were there before must not be drawn again.
  expect(adding.filter((name) => name === 'TicketLineRow')).toHaveLength(1);
  expect(adding).not.toContain('TicketPanel');
  expect(adding).not.toContain('TicketPanelHeader');
});

test('a table typed on the keypad joins its order with the cart, once that is agreed to', async () => {
  add('Café', 3.9, 2);
  add('Thé', 4.2);
  ticketActions.setNote('Allergie noix');
  paiementActions.addPaiement({ montant: 5, modePaiement: { id: 'cash' } });
  await store('7');
  add('Café', 3.9);
  add('Tarte', 6.5);
  ticketActions.setNote('Anniversaire');
  openPanel();

  await type('7', 'Table');
  // While the question is open the cart still has no table, so refusing would leave it as it was.
  expect(cart().tableNumber).toBeNull();
  await press('Fusionner');
  // The two Café of the order and the one of the cart become one line: 3 × 3.90 is 11.70. The
  // order's Thé stands after the cart's own lines.
  expect(lines()).toEqual([
    ['Café', 3, 11.7],
    ['Tarte', 1, 6.5],
    ['Thé', 1, 4.2],
  ]);
  // The total is 11.70 + 6.50 + 4.20, and the note of the order comes before that of the cart.
  expect(cart()).toMatchObject({ tableNumber: '7', total: 22.4, note: 'Allergie noix / Anniversaire' });
  // The 5.00 saved with the order came along: 22.40 less 5.00 is left to pay.
  expect(screen.getByText('17.40 CHF')).toBeTruthy();

  await press('Envoyer en production');
  // One order and not two: the stored one was replaced by the joined one.
  expect(orders()).toEqual([['7', 22.4]]);
  expect(lines()).toEqual([]);
  expect(onTicketSaved).toHaveBeenCalledOnce();

  // While the question is open, the table is paid elsewhere.
  act(() => {
    add('Tarte', 6.5);
    ticketActions.setRemiseGlobale({ type: 'pourcentage', valeur: 30, libelle: 'Personnel' });
  });
  await type('7', 'Table');
  screen.getByText(/Une seule remise comptera pour toute la commande : « Personnel \(30%\) »/);
  act(() => sellElsewhere(TicketLoadingService.findPendingTicketForTable('7')!.id));
  // The answer comes too late: the order it was about is already paid, so nothing may be joined
  // and the cart keeps its own line.
  await press('Fusionner');
  await screen.findByText(/^Table 7 encaissée/);
  expect(screen.queryByText('Fusionner')).toBeNull();
  expect(lines()).toEqual([['Tarte', 1, 6.5]]);
});

test('a cart that waits for a table is saved on the free one that is typed; what is no table asks again', async () => {
  add('Café', 3.9);
  await store('7');
  add('Thé', 4.2);
  openPanel();
  // The cart has no table yet, so this opens the question for one and the save waits for the
  // answer.
  await press('Mettre en attente');
  // A lone point is no table number, so the dialog stays and asks again.
  await type('.', 'Confirmer');
  expect(screen.getByRole('dialog').textContent).toContain('Tapez un numéro de table');

  // Stands for another register that has table 5 open right now.
  MultiCaisseSyncService.lockedTables.set('5', { deviceId: 'b', deviceName: 'Bar', acquiredAt: 0 });
  await type('5', 'Confirmer');
  expect(document.body.textContent).toContain('La table 5 est actuellement utilisée par Bar.');
  // "OK" closes the notice and "C" removes the 5 that is still typed; without it the next digit
  // would make 57.
  await type('OK', 'C', '7', 'Confirmer');
  // The choice of a table with an order ends the waiting.
  await press('Annuler');
  await type('8', 'Table');
  // The line is still in the cart: had the save gone on waiting, choosing table 8 would have
  // stored it.
  expect(lines()).toEqual([['Thé', 1, 4.2]]);
  await press('Désélectionner table');

  // Typed as 012, stored as table 12: leading zeros are dropped.
  await type('Mettre en attente', '0', '1', '2', 'Confirmer');
  expect(orders()).toEqual([
    ['12', 4.2],
    ['7', 3.9],
  ]);
  expect(lines()).toEqual([]);

  // The lock also refuses a table that is chosen directly, not just one given in the dialog.
  await type('5', 'Table');
  await screen.findByText('La table 5 est actuellement utilisée par Bar.');
  expect(cart().tableNumber).toBeNull();
});

test('an order without a table moves to a free one and stays one order', async () => {
  add('Café', 3.9);
  const id = await store(null);
  TicketLoadingService.loadPendingTicketWithoutTable(id);
  openPanel();
  // The keypad folds when an order is opened, so it has to be unfolded before the 8 can be typed.
  await type('Afficher Pavé Numérique', '8', 'Table', 'Envoyer en production');
  // A single entry shows that the waiting order itself has moved and no copy stayed behind without
  // a table.
  expect(orders()).toEqual([['8', 3.9]]);
});

test('an order that gets a table elsewhere while it is paid takes its payment dialog along', async () => {
  await ModePaiementService.ensureOfflineDefaultPaymentModes();
  openPanel();
  add('Café', 3.9);
  const id = await act(() => store(null));
  act(() => void TicketLoadingService.loadPendingTicketWithoutTable(id));
  await press('Encaissement');
  // The table arrives from elsewhere while the payment dialog is open; paying must still close
  // this same order.
  act(() => changeElsewhere(id, () => ({ settings: { table: { value: ['2'], count: 9 } } })));
  await press('Payer');
  await screen.findByText('Paiement finalisé !');
  expect(orders()).toEqual([['2', 3.9]]);
});

test('money stays with its order, also when nothing of that can be sold any more', async () => {
  add('Café', 3.9);
  paiementActions.addPaiement({ montant: 1, modePaiement: { id: 'cash' } });
  await store('7');
  const realm = RealmService.getRealm();
  // With the articles gone, the lines of the stored order can't be sold any more, but its 1.00
  // remains.
  realm.write(() => realm.delete(realm.all('Article').toArray()));
  openPanel();
  await type('7', 'Table', 'Afficher Pavé Numérique', '8', 'Table');
  // Table 8 begins with neither the order nor the money of table 7.
  expect(cart()).toMatchObject({ tableNumber: '8', currentPendingTicketId: null });
  expect(paiementStore.getSnapshot().paiements).toEqual([]);
});

test('an order that another register left only money on is closed once that was given back', async () => {
  add('Café', 3.9);
  paiementActions.addPaiement({ montant: 1, modePaiement: { id: 'cash' } });
  const id = await store('7');
  // Marks every portion as gone, which brings the order to 0 while the 1.00 paid for it still
  // stands.
  changeElsewhere(id, ({ portions }) => ({ portions: portions.map((each) => ({ ...each, gone: 1 })) }));
  expect(orders()).toEqual([['7', 0]]);
  openPanel();
  await type('7', 'Table', 'Garder');
  act(() => add('Thé', 4.2));
  // The kept 1.00 counts for the new line: 4.20 less 1.00.
  expect(screen.getByText('3.20 CHF')).toBeTruthy();
  await press('Désélectionner table');
  await screen.findByText('Annuler les modifications');
  await type('Annuler les modifications', '7', 'Table');
  await screen.findByText('Argent rendu');
  // Another register has taken money for it, too, unheard until now.
  changeElsewhere(id, () => ({}), 5);
  // The operator agreed to hand back 1.00, but by now there is more. The first tap therefore only
  // brings the question back with both sums, and the second one settles it.
  await press('Argent rendu');
  await screen.findByText(/mais 1.00 CHF \+ 5.00 CHF ont déjà été encaissés/);
  await press('Argent rendu');
  expect(orders()).toEqual([]);
  // The payments must go together with the order, or they would turn up again at the next guests
  // of table 7.
  expect(RealmService.getRealm().all('PaiementTicket').toArray()).toEqual([]);
  expect(cart()).toMatchObject({ tableNumber: null, currentPendingTicketId: null });
});

// Each row is one way for dishes to reach table 7: the table where another order is stored first,
// if any, and then the taps that lead there.
test.each([
  ['dishes get this table', [], ['7', 'Table']],
  ['dishes are sent to this table', [], ['Mettre en attente', '7', 'Confirmer']],
  ['guests move there', ['8'], ['Actions', 'Transfert de table', '7', 'Transférer']],
  ['two registers have an order there', ['7'], ['7', 'Table', 'Tout fusionner']],
])('money whose dishes are gone pays for no other guests unasked when %s', async (_, [table], keys) => {
  add('Café', 3.9);
  paiementActions.addPaiement({ montant: 1, modePaiement: { id: 'cash' } });
  // The order is deleted elsewhere, yet its payment of 1.00 stays at table 7.
  deleteElsewhere(await store('7'));
  add('Thé', 4.2);
  if (table) await store(table);
  openPanel();
  // Only the move starts from an open table, so table 8 is opened first in that case.
  if (table === '8') await type(table, 'Table');
  await type(...keys);
  await screen.findByText(/^Il ne reste rien à payer à la table 7, mais 1.00 CHF ont déjà été encaissés/);
  await press('Argent rendu');
  // Some of these ways end with table 7 in the cart and others with the order already stored
  // there, so either is accepted.
  await waitFor(() => expect(cart().tableNumber ?? orders()[0]![0]).toBe('7'));
  if (cart().hasItems) await press('Envoyer en production');
  // The full 4.20, not 3.20: the old guests' money was not set against the new order.
  expect(orders()).toEqual([['7', 4.2]]);
  expect(RealmService.getRealm().all('PaiementTicket').toArray()).toEqual([]);
});

describe('on the floor plan, a table that is open in the cart', () => {
  beforeEach(() => {
    // T5, T6 and T7 are 160 apart.
    layOut(632, 432);
    addPlan({ Salle: ['T5', 'T6', 'T7'] });
    writeSettings({ floor_plan_last_view: 'plan' });
  });
  // The plan is opened through the handle of the panel, so `panel.current` must be filled first by
  // drawing it.
  async function openPlan(): Promise<void> {
    openPanel();
    await act(async () => panel.current!.openFloorPlan());
  }

  // The columns are the table and how far it is dragged, the button that answers, another table
  // with an order, and the orders expected. With tables 160 apart, 320 takes T5 to T7 and -160
  // takes T6 to T5.
  test.each<[string, [string, number], string, string | null, [string, number][]]>([
    ['moves with what was just ordered', ['T5', 320], 'Transférer', null, [['T7', 8.1]]],
    ['takes in another one', ['T6', -160], 'Fusionner', 'T6', [['T5', 14.6]]],
  ])('%s', async (_, drag, answer, other, expected) => {
    if (other) {
      add('Tarte', 6.5);
      await store(other);
    }
    add('Café', 3.9);
    await store('T5');
    TicketLoadingService.loadPendingTicketForTable('T5');
    // Added after loading, so the Thé is known to the cart only. It must be in the result all the
    // same: 3.90 + 4.20 is 8.10, and with the Tarte 14.60.
    add('Thé', 4.2);
    await openPlan();
    dragTable(...drag);
    await press(answer);
    await waitFor(() => expect(orders()).toEqual(expected));
    expect(cart()).toMatchObject({ hasItems: false, tableNumber: null });
  });

  test('isn’t forgotten when another order moves there before it has one', async () => {
    add('Tarte', 6.5);
    await store('T6');
    add('Café', 3.9);
    // The table is only chosen and nothing is stored, so T5 has no order that the plan could find
    // by itself.
    ticketActions.setTable('T5');
    await openPlan();
    dragTable('T6', -160);
    await press('Transférer');
    // The second question is the one about the cart: the moved 6.50 and its 3.90 become one order
    // of 10.40.
    await press('Fusionner');
    await waitFor(() => expect(orders()).toEqual([['T5', 10.4]]));
  });

  test('opens as one order when its orders are merged', async () => {
    add('Café', 3.9);
    await store('T5');
    add('Tarte', 6.5);
    // Storing twice on the same table leaves two orders there, which is what the merge needs.
    await store('T5');
    TicketLoadingService.loadPendingTicketForTable('T5');
    add('Thé', 4.2);
    await openPlan();
    await press('T5');
    await press('Tout fusionner');
    // Three items: one from each stored order and the Thé that had not been saved.
    await waitFor(() => expect(cart()).toMatchObject({ tableNumber: 'T5', itemCount: 3 }));
    // The cart's own order changes during the merge, which must bring up neither the notice of a
    // lost order nor another question.
    expect(screen.queryByText(/supprimée ou transférée|Souhaitez-vous/)).toBeNull();
  });
});

test('before the cart joins a ticket that waits without a table, none is asked about', async () => {
  add('Gâteau', 60);
  ticketActions.setRemiseGlobale({ type: 'pourcentage', valeur: 30, libelle: 'Personnel' });
  ticketActions.setNote('Conti, 21:30');
  await store(null);
  openPanel();
  act(() => add('Café', 3.9));
  await press('Table');
  await act(async () => void fireEvent.click(screen.getByText('#0001')));
  // `getByText` throws when nothing matches, so this line is the check: the note of the waiting
  // ticket, the question and the warning about the discount have to follow in this order.
  screen.getByText(
    /^Conti, 21:30\s+Souhaitez-vous .* à ce ticket en attente \?\s+Une seule remise .* « Personnel/,
  );
});

test('nothing empties a cart with money that only it knows of', async () => {
  add('Café', 3.9);
  await store('7');
  openPanel();
  // The payment is added to the cart only; the stored order of table 7 knows nothing of it.
  act(() => {
    add('Thé', 4.2);
    paiementActions.addPaiement({ montant: 2, modePaiement: { id: 'x' } });
  });
  await type('C');
  expect(document.body.textContent).toContain("De l'argent a été encaissé pour le panier en cours.");
  expect(lines()).toEqual([['Thé', 1, 4.2]]);

  // Joined with table 7, the cart still holds money that was never saved, so dropping the changes
  // is refused too: both lines and the 2 stay.
  await type('7', 'Table', 'Fusionner', 'Désélectionner table', 'Annuler les modifications');
  expect(lines()).toHaveLength(2);
  expect(paiementStore.getSnapshot().montantPaye).toBe(2);
});

test('a payment that nobody has heard the end of stays with its cart until the operator has said so', async () => {
  ModePaiementService.createModePaiement({ libelle: 'Carte', type: 'carte' });
  add('Café', 3.9);
  openPanel();
  // Stands for a card payment whose outcome is unknown, for the full price of the cart.
  act(() => paiementActions.setAVerifier([{ montant: 3.9, modePaiement: { id: 'x' } }]));
  await press('Mettre en attente');
  expect(document.body.textContent).toContain('Un paiement du panier en cours est à vérifier.');
  expect(lines()).toHaveLength(1);
  await press('Encaissement');
  expect(document.body.textContent).toContain('La carte a-t-elle été débitée de 3.90 CHF');
  // The operator confirms the debit, and that alone completes the sale without a new payment.
  await press('Oui');
  await screen.findByText('Paiement finalisé !');
});

test('who sets up the register says that the date is right, and selling goes on', async () => {
  expectConsole('DeviceDateError');
  // Grants this one permission and refuses all others, since the answer given below depends on it.
  vi.spyOn(AuthService, 'hasPermission').mockImplementation((code) => code === 'CONFIGURATION_MODIFIER');
  await ModePaiementService.ensureOfflineDefaultPaymentModes();
  // 864e5 is the number of milliseconds in a day, so this sale lies three days ahead and makes
  // today's date look wrong.
  const ahead = new Date(Date.now() + 3 * 864e5);
  sellVente({ codecaisse: 1, dateCreation: ahead });
  add('Café', 3.9);
  openPanel();
  await press('PaiementEspèces');
  expect(screen.getByRole('dialog').textContent).toContain(formatDate(ahead));
  await press(`Nous sommes bien le ${formatDate(new Date())}`);
  await act(() => new Promise((resolve) => setTimeout(resolve, 350)));
  // The first tap was used up by the question of the date; the sale needs a second one.
  await press('PaiementEspèces');
  expect(lines()).toEqual([]);
});

test('a house without tables reads how many orders wait: who put one on hold in place of paying sees it', async () => {
  add('Café', 3.9);
  openPanel(false);
  await press('Mettre en attente');
  await vi.waitFor(() => findButton('En attente (1)'));
  // Once the order is paid elsewhere, the count disappears from the button and no "(0)" is left.
  act(() => sellElsewhere(TicketService.getAllTickets()[0]!.id));
  findButton('En attente');
});

test('leaving a table asks only when its order would lose changes', async () => {
  add('Café', 3.9);
  await store('7');
  openPanel();
  // Nothing was changed since the order was opened, so the table is left without a question.
  await type('7', 'Table', 'Désélectionner table');
  expect(cart()).toMatchObject({ items: [], tableNumber: null, currentPendingTicketId: null });

  await type('7', 'Table');
  act(() => add('Thé', 4.2));
  await type('Désélectionner table', 'Annuler les modifications');
  expect(lines()).toEqual([]);
  // Dropping the changes empties the cart but leaves the stored order at 3.90.
  expect(orders()).toEqual([['7', 3.9]]);

  await type('7', 'Table');
  // A note on a line changes no price, yet it counts as a change that would be lost.
  act(() => ticketActions.setItemNote({ itemId: cart().items[0]!.itemId, note: 'Sans sucre' }));
  // No two questions come so close after one another that a tap answers both.
  const pause = () => act(() => new Promise((resolve) => setTimeout(resolve, 350)));
  await pause();
  await type('Désélectionner table', 'Retour à la table');
  expect(cart()).toMatchObject({ tableNumber: '7', items: [{ commentaire: 'Sans sucre' }] });
  act(() => add('Thé', 4.2));
  await pause();
  await type('Désélectionner table', 'Envoyer et quitter');
  expect(lines()).toEqual([]);
  // Leaving with a save stores the added line: 3.90 + 4.20.
  expect(orders()).toEqual([['7', 8.1]]);

  // Another register wins the table while the question is open.
  await type('7', 'Table');
  act(() => add('Thé', 4.2));
  await press('Désélectionner table');
  screen.getByText('Envoyer et quitter');
  // Empties the cart under the open question, which must then vanish, since its answer would
  // concern a cart that is gone.
  act(abandonnerPanier);
  expect(screen.queryByText('Envoyer et quitter')).toBeNull();

  act(() => add('Tarte', 6.5));
  // Table 9 has no order, so leaving it only takes the table off: no question comes and the line
  // stays.
  await type('9', 'Table', 'Désélectionner table');
  expect(lines()).toEqual([['Tarte', 1, 6.5]]);
});

test('the lines have the room of the keypad while an order is open, and in a low window until it is asked for', async () => {
  // The fold is read from the label of the toggle, which offers to hide the keys only while they
  // are shown.
  const isThere = () => screen.queryByLabelText('Cacher Pavé Numérique') !== null;
  add('Café', 3.9);
  await store('7');
  add('Thé', 4.2);
  const id = await store(null);
  openPanel();
  expect(isThere()).toBe(true);
  act(() => void TicketLoadingService.loadPendingTicketForTable('7'));
  expect(isThere()).toBe(false);
  // It counts for the next tap.
  act(() => ticketActions.setNumericInput('6'));
  expect(screen.getByRole('status').textContent).toBe('6');
  act(() => ticketActions.clearNumericInput());
  await press('Afficher Pavé Numérique');
  expect(isThere()).toBe(true);
  await press('Désélectionner table');
  // The keypad was unfolded by hand for the order before; another order folds it again.
  act(() => void TicketLoadingService.loadPendingTicketWithoutTable(id));
  expect(isThere()).toBe(false);

  act(() => abandonnerPanier());
  expect(isThere()).toBe(true);
  act(() => resizeWindow(1024, 600));
  expect(isThere()).toBe(false);
  await type('Afficher Pavé Numérique', '2');
  // Adding a line to the same cart must not undo what the operator unfolded.
  act(() => add('Thé', 4.2));
  expect(isThere()).toBe(true);
  // With the cart given up, the low window folds the keypad again.
  act(() => abandonnerPanier());
  expect(isThere()).toBe(false);
});

test('a comment and a discount chosen first move to the table that is chosen; its order keeps its own discount', async () => {
  const club = { type: 'pourcentage', valeur: 10, libelle: 'Club' };
  const personnel = { type: 'pourcentage', valeur: 50, libelle: 'Personnel' };
  // Begins anew each time with no table and no lines, only a note and the 10 % discount.
  const chooseFirst = () =>
    act(() => {
      abandonnerPanier();
      ticketActions.setNote('Allergie noix');
      ticketActions.setRemiseGlobale(club);
    });
  add('Café', 3.9);
  ticketActions.setNote('Anniversaire');
  await store('7');
  add('Thé', 4);
  ticketActions.setRemiseGlobale(personnel);
  await store('9');
  openPanel();
  chooseFirst();
  await type('8', 'Table');
  expect(cart()).toMatchObject({ tableNumber: '8', note: 'Allergie noix', remiseGlobale: club });
  chooseFirst();
  await type('7', 'Table');
  // The order had no discount of its own, so that of the cart applies: 3.90 less 10 % is 3.51,
  // which is rounded to 3.50.
  expect(cart()).toMatchObject({ note: 'Anniversaire / Allergie noix', remiseGlobale: club, total: 3.5 });
  chooseFirst();
  await type('9', 'Table');
  // Here the stored 50 % wins over the cart's 10 %: 4.00 becomes 2.00.
  expect(cart()).toMatchObject({ tableNumber: '9', remiseGlobale: personnel, total: 2 });
});

test('the cart is paid in one tap, or in the payment dialog once money was taken; then the next sale begins', async () => {
  await ModePaiementService.ensureOfflineDefaultPaymentModes();
  writeSettings({ auto_finalize_delay: '10' });
  add('Café', 3.9);
  openPanel();
  await press('PaiementEspèces');
  expect(lines()).toEqual([]);
  expect(screen.getByText('Paiement finalisé !')).toBeTruthy();
  expect(onTicketSaved).toHaveBeenCalledOnce();

  act(() => {
    add('Thé', 4.2);
    paiementActions.addPaiement({ montant: 1, modePaiement: { id: 'x' } });
  });
  await press('PaiementEspèces');
  // With 1.00 already taken, the same button opens the dialog for the remaining 3.20 where it had
  // paid at once before.
  expect(screen.getByRole('dialog').textContent).toContain('3.20');
  // Still only the first sale: opening the dialog has stored nothing.
  expect(TicketService.getAllTickets()).toHaveLength(1);
});

test.each([[['PaiementEspèces']], [['Encaissement', 'Payer']], [['Envoyer en production']]])(
  'whoever can’t sell because the disk is full reads so: %s',
  async (taps) => {
    expectConsole('disk is full');
    await ModePaiementService.ensureOfflineDefaultPaymentModes();
    add('Café', 3.9);
    ticketActions.setTable('7');
    openPanel();
    // Set up last, so that the payment modes and the article could still be written and only the
    // sale itself fails.
    vi.spyOn(platform.database, 'write').mockImplementation(() => {
      throw new Error('database or disk is full');
    });
    await type(...taps);
    await screen.findByText(/Le disque de cette machine est plein/);
    // The cart must survive the failure, or the order would be lost in both places.
    expect(lines()).toEqual([['Café', 1, 3.9]]);
  },
);
