// @vitest-environment jsdom

import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { paiementActions, paiementStore } from '../../../cart/paiements/paiementStore';
import { ticketActions } from '../../../cart/ticketActions';
import { ticketStore } from '../../../cart/ticketStore';
import { CustomerScreenBridge } from '../../../customer_display/CustomerScreenBridge';
import { RealmService } from '../../../data/RealmService';
import { MultiCaisseSyncService } from '../../../mesh/MultiCaisseSyncService';
import { SoldElsewhereToasts } from '../../../mesh/SoldElsewhereToasts';
import { ModePaiementService } from '../../../payment_modes/ModePaiementService';
import { CustomerDisplaySync } from '../../../sale/screen/CustomerDisplaySync';
import { TicketProvider } from '../../../sale/start/TicketProvider';
import { TableKeeper } from '../../../sale/table/TableKeeper';
import { AroundScreen } from '../../../testing/AroundScreen';
import { addArticle } from '../../../testing/addArticle';
import { changeElsewhere } from '../../../testing/changeElsewhere';
import { expectConsole } from '../../../testing/expectConsole';
import { findButton } from '../../../testing/findButton';
import { forgetSale } from '../../../testing/forgetSale';
import { freshRegister, type TestRegister } from '../../../testing/freshRegister';
import { resizeWindow } from '../../../testing/resizeWindow';
import { saveOrder } from '../../../testing/saveOrder';
import { sellElsewhere } from '../../../testing/sellElsewhere';
import { writeSettings } from '../../../testing/writeSettings';
import { TicketPanel } from '../../../ticket_panel/TicketPanel';
import { readTicket } from '../../../tickets/readTicket';
import { TicketService } from '../../../tickets/TicketService';
import { createValeurPartagee } from '../../../ui/createValeurPartagee';
import { PaiementProvider } from '../../PaiementProvider';
import { TicketFinalizationService } from '../../TicketFinalizationService';
import { TicketLoadingService } from '../../TicketLoadingService';

/**
 * Handed to each addItem as its last argument; the gift line spreads it to add its own discount to
 * it.
 */
const vat = { tauxTva: 8.1 };
const { addItem, setRemiseGlobale } = ticketActions;
const cart = ticketStore.getSnapshot;
/**
 * Every ticket as a pair of table and total. In the expectations below a paid one has null for its
 * table, and one that still waits has its number.
 */
const tickets = () => TicketService.getAllTickets().map(({ table, totalTTC }) => [table, totalTTC]);

let register: TestRegister;
// Each test starts on a register and a sale of its own. The window is set to desktop size here, so
// a test for a phone must resize it again before it renders.
beforeEach(async () => {
  register = await freshRegister();
  forgetSale();
  writeSettings({ auto_print_ticket: 'false' });
  ModePaiementService.createModePaiement({ libelle: 'TWINT', type: 'autre', ordre: 0 });
  resizeWindow(1280, 800);
});
// The order matters: the screen is unmounted first, then printing that is still under way may end,
// and only then is the register closed under it.
afterEach(async () => {
  cleanup();
  await TicketFinalizationService.attendreImpressions();
  vi.restoreAllMocks();
  await register.close();
});

/**
 * The async act lets promises that the click sets off settle before the next step reads the screen
 * or the stores.
 */
const press = (name: string) => act(async () => void fireEvent.click(findButton(name)));
/** The rows that can be chosen, as an operator reads them. */
const rows = () =>
  [...document.querySelectorAll<HTMLElement>('[role=dialog] [aria-pressed]')].map((row) =>
    row.textContent.replace(/\p{Co}/gu, ''),
  );
/** A guest's row: the place in the circle, the name and what the guest owes. */
const guest = (place: number, owes: string) => `${place}Part ${place}${owes}`;
const success = () => screen.findByText('Paiement finalisé !');

/**
 * Expects the order to be stored on that table already, and the panel to be rendered. Ends in the
 * split dialog, with nothing chosen yet.
 */
async function openBill(table: string): Promise<void> {
  act(() => void TicketLoadingService.loadPendingTicketForTable(table));
  await press('Encaissement');
  await press('Séparer la note');
}

/**
 * Needs the payment dialog of a part to be open. Escape comes after the success card has appeared,
 * since closing that card is what leads back to the split or out of it.
 */
async function payPart(): Promise<void> {
  await press('Payer');
  await success();
  await act(async () => void fireEvent.keyDown(document.body, { key: 'Escape' }));
}

/** Whoever wants that is logged out then. */
const onTicketSaved = vi.fn();

/**
 * The callback is shared by all tests, so its calls are counted anew here. Tests store the order
 * before they open the panel.
 */
function openPanel(): void {
  onTicketSaved.mockClear();
  render(
    <AroundScreen>
      <TicketProvider>
        <PaiementProvider>
          <TicketPanel onTicketSaved={onTicketSaved} />
          <SoldElsewhereToasts />
          <TableKeeper />
          <CustomerDisplaySync encaisseVisible={createValeurPartagee(false)} />
        </PaiementProvider>
      </TicketProvider>
    </AroundScreen>,
  );
}

// Before the discount the lines cost 37.50, 8.00 and 9.20, together 54.70. Split in three and
// rounded to 0.05, the guests' shares come to 18.20, 18.20 and 18.30, because the last one takes
// the rest of each line. Each then loses 1.80 of discount, which gives 16.40, 16.40 and 16.50.
test('three guests share a bill; what is left waits on the table, and comes back to the guests', async () => {
  addItem(addArticle('menu', 12.5), 3, null, vat);
  addItem(addArticle('vin', 8), 1, null, vat);
  addItem(addArticle('cafe', 4.6), 2, null, vat);
  setRemiseGlobale({ type: 'pourcentage', valeur: 10, libelle: 'Club' });
  const id = await saveOrder('5');
  openPanel();
  await openBill('5');
  fireEvent.click(screen.getByText('Par convives'));
  // The count of guests starts at two, so one press makes three.
  await press('Augmenter');
  expect(rows()).toEqual([guest(1, '16.40'), guest(2, '16.40'), guest(3, '16.50')]);
  await press(guest(1, '16.40'));
  await press('Encaisser 1 part (16.40)');
  await payPart();
  screen.getByText('1 / 3 payées');
  // Once a part is paid, the way of splitting is locked: articles and equal shares can't be mixed
  // on one bill.
  expect(screen.getByRole('tab', { name: 'Par article' }).ariaDisabled).toBe('true');
  await press('Remettre en attente');
  expect(cart()).toMatchObject({ items: [], tableNumber: null, currentPendingTicketId: null });
  // 49.25 less the 16.40 that was paid. The three prices shown above add up to 49.30, since each
  // was rounded by itself.
  expect(readTicket(id)).toMatchObject({ table: '5', totalTTC: 32.85 });
  expect(onTicketSaved).toHaveBeenCalledTimes(1);

  // How many guests there were and how many are left is stored with the order, so the split goes
  // on at one of three although the cart was emptied in between.
  await openBill('5');
  screen.getByText('1 / 3 payées');
  await press(rows()[0]!);
  // The share is worked out anew from the 32.85 that is left for two, so it is 16.45 now and the
  // last guest pays 16.40. The three tickets add up to 49.25 exactly.
  await press('Encaisser 1 part (16.45)');
  await payPart();
  await press('Payer le reste');
  await payPart();
  expect(screen.queryByText('Séparer la note')).toBeNull();
  expect(onTicketSaved).toHaveBeenCalledTimes(2);
  expect(tickets()).toEqual([16.4, 16.45, 16.4].map((total) => [null, total]));
  // With the last part paid, the stored count of guests must be gone too.
  expect(RealmService.getReadable().find('Configuration', `sepconv_${id}`)).toBeNull();
  expect(cart()).toMatchObject({ items: [], tableNumber: null });
});

/** Three guests share 36.00, and the first one is about to pay. Gives the order's id. */
async function beginWithFirstOfThree(): Promise<string> {
  // Three menus at 12.00 for three guests, so each share is one whole menu. It stops with the
  // payment dialog open and nothing paid, which lets each test change the order elsewhere at that
  // very moment.
  addItem(addArticle('menu', 12), 3, null, vat);
  const id = await saveOrder('5');
  openPanel();
  await openBill('5');
  fireEvent.click(screen.getByText('Par convives'));
  await press('Augmenter');
  await press(guest(1, '12.00'));
  await press('Encaisser 1 part (12.00)');
  return id;
}

test('a guest who has paid at another register is no guest here any more: the others share what is left', async () => {
  const id = await beginWithFirstOfThree();
  await payPart();
  screen.getByText('1 / 3 payées');

  // A part paid here changes what is left as well, but must not be announced as a change from
  // elsewhere.
  expect(screen.queryByText(/^La note a changé/)).toBeNull();
  // Of the 24.00 left, 12.00 is sold elsewhere. The split starts again by articles, so the row
  // bears the article's name and no longer that of a guest.
  act(() => sellElsewhere(id, 1 / 3));
  expect(rows()).toEqual(['1menu12.00']);
  screen.getByText('La note a changé sur une autre caisse. Choisissez à nouveau.');
  // The last one has begun to pay here when all of it is paid there.
  await press('Payer le reste');
  // While a part is open, an empty bill doesn't close the dialog by itself. Only the press on the
  // pay button finds out that nothing is due, and it must not store another ticket.
  act(() => sellElsewhere(id, 1 / 3));
  const before = tickets();
  await press('Payer');
  await screen.findByText(/^Table 5 encaissée/);
  expect(tickets()).toEqual(before);
  expect(document.querySelector('[role=dialog]')).toBeNull();
  expect(cart()).toMatchObject({ items: [], tableNumber: null });
});

test('whoever paid the last share goes on reading the change', async () => {
  addItem(addArticle('menu', 12), 1, null, vat);
  await saveOrder('5');
  openPanel();
  // The spy is set after the panel has rendered and still calls through; only the latest content
  // counts below.
  const shown = vi.spyOn(CustomerScreenBridge, 'updateContent');
  await openBill('5');
  await press('Payer le reste');
  await press('Payer');
  await success();
  const change = { items: [], total: 12, amountPaid: 12 };
  expect(shown.mock.lastCall![0]).toMatchObject(change);
  // Only Date is faked, so real timers keep running and nothing that waits gets stuck. The card is
  // closed as if three seconds had passed, and the guest's display must still show the payment,
  // not an empty cart.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 3000 });
  await act(async () => void fireEvent.keyDown(document.body, { key: 'Escape' }));
  vi.useRealTimers();
  expect(cart().hasItems).toBe(false);
  expect(shown.mock.lastCall![0]).toMatchObject(change);
});

test('a guest who pays at another register while one pays here leaves the others what they owe', async () => {
  const id = await beginWithFirstOfThree();
  // The open part stays as it is and is paid normally. Then 36.00 less 12.00 here and 12.00 there
  // leaves one menu, and the count of guests no longer applies.
  act(() => sellElsewhere(id, 1 / 3));
  await payPart();
  expect(rows()).toEqual(['1menu12.00']);
  expect(screen.queryByText('1 / 3 payées')).toBeNull();
});

test('what was taken for a part that is paid elsewhere stays on the order, and the rest is paid in one', async () => {
  const id = await beginWithFirstOfThree();
  act(() => paiementActions.addPaiement({ montant: 5 }));
  // Five sixths of 36.00 are sold, which leaves 6.00, less than the part of 12.00. The part can't
  // be stored any more, so the 5.00 already taken goes to the order and 1.00 remains to pay.
  act(() => sellElsewhere(id, 5 / 6));
  await press('Payer');
  await screen.findByText(/^La note a changé sur une autre caisse. 5.00 CHF restent enregistrés/);
  expect(document.querySelector('[role=dialog]')).toBeNull();
  expect(cart()).toMatchObject({ tableNumber: '5', total: 6 });
  expect(paiementStore.getSnapshot()).toMatchObject({ montantRestant: 1 });
  expect(readTicket(id)!.paiements).toMatchObject([{ montant: 5 }]);
});

test('what was taken for a part waits on its table when the whole bill is paid elsewhere before it is stored', async () => {
  const id = await beginWithFirstOfThree();
  act(() => paiementActions.addPaiement({ montant: 5 }));
  // Here nothing is left to pay that the 5.00 could count towards. It must not be lost, nor stay
  // in the cart for the next guest, so it waits on the table in a ticket with a total of 0.
  act(() => sellElsewhere(id));
  await press('Payer');
  await screen.findByText(/^Table 5 encaissée/);
  expect(document.querySelector('[role=dialog]')).toBeNull();
  expect(cart()).toMatchObject({ items: [], tableNumber: null });
  expect(paiementStore.getSnapshot().paiements).toEqual([]);
  const left = TicketLoadingService.findPendingTicketForTable('5')!;
  expect(left).toMatchObject({ totalTTC: 0, paiements: [{ montant: 5 }] });
});

test('money that another register takes while a bill is split here stays on the order', async () => {
  const id = await beginWithFirstOfThree();
  // The lines stay as they are and only a payment of 5.00 is added, so 31.00 of the 36.00 remains.
  act(() => changeElsewhere(id, () => ({}), 5));
  await press('Fermer');
  await press('Remettre en attente');
  expect(paiementStore.getSnapshot()).toMatchObject({ montantPaye: 5, montantRestant: 31 });
  await press('Envoyer en production');
  // The array must match in length too: storing the order again must neither drop the payment nor
  // write it twice.
  expect(readTicket(id)!.paiements).toMatchObject([{ montant: 5 }]);
});

test('an order that is paid elsewhere while its bill is being split has no part left, and the next guest pays', async () => {
  const id = await beginWithFirstOfThree();
  await press('Fermer');
  // No part is open now, so the dialog closes by itself as soon as the bill is empty, without a
  // press.
  act(() => sellElsewhere(id));
  await screen.findByText(/^Table 5 encaissée : Caisse 2/);
  expect(document.querySelector('[role=dialog]')).toBeNull();
  expect(cart()).toMatchObject({ items: [], tableNumber: null });
});

test('a table that is lost under the last share’s success card leaves its change in view, and its payment to nobody else', async () => {
  addItem(addArticle('menu', 12), 1, null, vat);
  await saveOrder('5');
  openPanel();
  await openBill('5');
  await press('Payer le reste');
  await press('Payer');
  await success();
  const lost = { tableNumber: '5', deviceId: 'B', deviceName: 'Bar' };
  // The success card is still open, as Escape was not pressed. The loss of the table must neither
  // close it nor leave the payment in the store, where the next sale would find it.
  await act(async () => MultiCaisseSyncService._emit('tableLockDenied', lost));
  screen.getByText('Paiement finalisé !');
  expect(paiementStore.getSnapshot().paiements).toEqual([]);
});

test('articles and shares of them are paid one by one, on a phone too', async () => {
  resizeWindow(390, 844);
  addItem(addArticle('cafe', 4), 3, null, vat);
  // A direct discount of 3 on a price of 3 makes a line that costs nothing.
  addItem(addArticle('cadeau', 3), 1, null, { ...vat, remiseDirecte: 3 });
  const id = await saveOrder('7');
  openPanel();
  await openBill('7');
  await press('1cadeau0.00');
  // A part that costs nothing can't be paid alone. The second press below takes the line out of
  // the choice again.
  expect(findButton('Payer la part (0.00)').disabled).toBe(true);
  await press('1cadeau0.00');

  fireEvent.click(document.querySelector('[aria-label="Diviser l\'article"]')!);
  await press('Augmenter');
  screen.getByText("3 parts d'environ 4.00 CHF chacune");
  await press('Diviser en 3');
  // Each payment takes one share away: three are shown, then two. A single one left is no longer a
  // division but the whole line, with a quantity of 1.
  for (const left of [3, 2]) {
    expect(rows()).toEqual([...Array(left).fill('1cafe4.00'), '1cadeau0.00']);
    await press('1cafe4.00');
    await press('Payer la part (4.00)');
    await payPart();
  }
  expect(rows()).toEqual(['1cafe4.00', '1cadeau0.00']);
  expect(readTicket(id)).toMatchObject({ totalTTC: 4, lignes: [{ quantite: 1 }, { quantite: 1 }] });
  // The free line goes along with the last coffee, so the third ticket costs 4.00 like the others.
  await press('Payer le reste');
  await payPart();
  expect(tickets()).toEqual(Array(3).fill([null, 4]));
});

test('money taken for a part doesn’t vanish: the part is finished, or the payment taken back', async () => {
  expectConsole('Erreur lors de la finalisation du ticket');
  addItem(addArticle('menu', 20), 2, null, vat);
  await saveOrder('9');
  openPanel();
  await openBill('9');
  await press('2menu40.00');
  await press('Payer la part (40.00)');
  // Only the first attempt to store fails, after the payment was already taken. The dialog then
  // refuses to close until that payment is deleted.
  vi.spyOn(TicketService, 'saveTicket').mockRejectedValueOnce(new Error('disk full'));
  await press('Payer');
  await screen.findByText('Erreur lors de la finalisation du ticket');
  await press('Fermer');
  await screen.findByText(/Un paiement est enregistré pour cette part/);
  expect(paiementStore.getSnapshot().montantPaye).toBe(40);
  await press('Supprimer ce paiement');
  await press('Supprimer');
  await press('Fermer');
  expect(rows()).toEqual(['2menu40.00']);
  await press('Remettre en attente');
  // Nothing was paid, so the cart keeps its order and table, unlike in the first test, where a
  // paid part empties it.
  expect(cart()).toMatchObject({ total: 40, tableNumber: '9' });
  expect(tickets()).toEqual([['9', 40]]);
});

test('a bill that can’t be split says so; with money taken it isn’t offered', async () => {
  expectConsole('Préparation de la séparation de note impossible');
  addItem(addArticle('menu', 20), 1, null, vat);
  await saveOrder('9');
  openPanel();
  act(() => void TicketLoadingService.loadPendingTicketForTable('9'));
  await press('Encaissement');
  findButton('Séparer la note');
  act(() => void paiementActions.addPaiement({ montant: 5 }));
  // The payment dialog withdraws the button once money is taken, but the actions menu still has
  // it. There the preparation itself refuses, says why and closes the split dialog.
  expect(screen.queryByText('Séparer la note')).toBeNull();
  await press('Fermer');
  await press('Actions');
  await press('Séparer la note');
  await waitFor(() => screen.getByText(/^De l'argent a été encaissé/));
  expect(document.querySelector('[role=dialog]')).toBeNull();
});
