// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { printedText } from '../../../fakes/printer/printedText';
import { startNetworkPrinter } from '../../../fakes/printer/startNetworkPrinter';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { DeviseService } from '../../data/money/DeviseService';
import { RealmService } from '../../data/RealmService';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { AroundScreen } from '../../testing/AroundScreen';
import { addArticle } from '../../testing/addArticle';
import { addPrinter } from '../../testing/addPrinter';
import { changeElsewhere } from '../../testing/changeElsewhere';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { payCart } from '../../testing/payCart';
import { resizeWindow } from '../../testing/resizeWindow';
import { saveOrder } from '../../testing/saveOrder';
import { sellElsewhere } from '../../testing/sellElsewhere';
import { writeSettings } from '../../testing/writeSettings';
import { DeviceDateError } from '../../tickets/DeviceDateError';
import { TicketService } from '../../tickets/TicketService';
import { SeparationNoteService } from '../SeparationNoteService';
import { TicketLoadingService } from '../TicketLoadingService';
import { TicketSummary } from './parts/TicketSummary';

/**
 * Both are assigned anew before each test, and the helpers below read them when they are called,
 * so a helper always works on the current test's register and printer.
 */
let register: TestRegister;
let printer: Awaited<ReturnType<typeof startNetworkPrinter>>;

// Order matters: the printer has to be running before addPrinter can register it, and the register
// has to exist before currencies, modes and settings are written.
beforeEach(async () => {
  printer = await startNetworkPrinter();
  register = await freshRegister();
  // The cache is a static on the service and outlives a register, so without this reset a test
  // would start with the date that the one before it left.
  TicketService._lastTicketDateCache = null;
  // With receipts off, the drawer is what reaches the printer, which is what drawers() relies on
  // when it compares the whole job list.
  writeSettings({ auto_print_ticket: 'false' });
  DeviseService.createDevise({ code: 'EUR', libelle: 'Euro', symbole: '€', tauxChange: 0.9365 });
  // The position in the array becomes ordre, so cash is 0, TWINT 1 and euros 2. Tests further down
  // pick modes by index from getActiveModes, so a mode inserted here would shift them.
  for (const [ordre, [libelle, type, devise]] of [
    ['Espèces', 'especes'],
    ['TWINT', 'autre'],
    ['Espèces EUR', 'especes_devise', 'EUR'],
  ].entries())
    ModePaiementService.createModePaiement({ libelle: libelle!, type: type!, devise, ordre });
  await ModePaiementService.initializeTipModes();
  addPrinter('caisse', printer, { isImprimanteCaisse: true });
  // Wide enough for the column layout, where the payments stand in the dialog itself. On a narrow
  // window they sit behind a button, and the taps on "Supprimer ce paiement" would not find them.
  resizeWindow(1280, 800);
});
// The screen is unmounted first, so that no component still reads the register while it closes.
// Restoring the mocks keeps a spy on the shared TicketService out of the next test.
afterEach(async () => {
  cleanup();
  vi.restoreAllMocks();
  await register.close();
  await printer.stop();
});

/**
 * It doesn't wait: the button has to be on screen already. Where the work goes on after the click,
 * a test wraps the tap in an async act or waits for a text.
 */
const tap = (name: string) => fireEvent.click(findButton(name));
/**
 * Escape reaches the dialog through the modal's close request, the same way out as its close
 * button, and is ignored while a cart operation runs.
 */
const back = () => fireEvent.keyDown(document.body, { key: 'Escape' });
const success = () => screen.findByText('Paiement finalisé !');
/**
 * Reads finished sales and open orders alike: an order that is merely stored appears too, with
 * termine 0.
 */
const sales = () => RealmService.getReadable().all('Ticket').toArray();
/**
 * Gives one list per ticket, each holding pairs of amount and kind. A ticket without payments
 * shows up as an empty list.
 */
const payments = () =>
  sales().map(({ paiements }) => paiements.map(({ montant, typePaiement }) => [montant, typePaiement]));
/** What the amount field says. */
const amount = () => screen.getByText(/^CHF /, { selector: 'button *' }).textContent;
/** How often the drawer opened; the printer prints nothing else here. */
async function drawers(count: number): Promise<void> {
  // Waits until that many jobs have ended, then compares the complete list, so a surplus job that
  // has arrived by then fails the test as well.
  await printer.ended(count);
  expect(printer.jobs.map((job) => printedText(Buffer.from(job, 'hex')))).toEqual(
    Array(count).fill('[the drawer opens]'),
  );
}

test('change from a note: one sale and one drawer, whatever is tapped twice', async () => {
  await payCart(41.9);
  act(() => ticketActions.setTable('5'));
  tap('Encaissement');
  // For 41.90 the dialog offers round amounts above the total. findButton serves as the check
  // here, its result isn't needed.
  for (const chip of ['42', '45', '50', '100', '200']) findButton(chip);
  tap('50');
  const pay = findButton('Payer');
  // Both clicks fall into one act, so React has not yet rendered the button as busy when the
  // second arrives. Only a guard that takes hold at once can stop it.
  act(() => {
    pay.click();
    pay.click();
  });
  await success();
  // 50 - 41.90 = 8.10: the note is stored in full and the change as a negative line of its own, so
  // the lines add up to the total.
  expect(payments()).toEqual([
    [
      [50, 'normal'],
      [-8.1, 'retour'],
    ],
  ]);
  within(screen.getByRole('status')).getByText('CHF 8.10');
  // The kitchen's slips name it, though no order was ever stored there.
  expect(sales()[0]!.table).toBe('5');
  back();
  expect([ticketStore.getSnapshot().items, paiementStore.getSnapshot().paiements]).toEqual([[], []]);
  expect(screen.queryByText('Paiement')).toBeNull();
  await drawers(1);
});

test('no money is taken for an order that another register has changed or sold meanwhile', async () => {
  ticketActions.addItem(addArticle('cafe', 4), 2);
  const id = await saveOrder('8');
  TicketLoadingService.loadPendingTicketForTable('8');
  await payCart(null, { currentPendingTicketId: id });
  tap('Encaissement');
  // The single portion holds both coffees, 8.00, so a second copy of it brings the order to 16.00.
  act(() =>
    changeElsewhere(id, ({ portions }) => ({ portions: [...portions, { ...portions[0]!, id: 'theirs' }] })),
  );
  tap('Payer');
  await screen.findByText('La commande a changé sur une autre caisse : 16.00 CHF restent à payer.');
  expect(amount()).toBe('CHF 16.00');
  expect(paiementStore.getSnapshot().paiements).toEqual([]);

  // From here 6.00 is paid. The amounts passed to changeElsewhere add up: 16 - 9 - 6 leaves 1.00
  // to pay, and taking off another 4 makes it -3.00, which has to be given back.
  act(() => paiementActions.addPaiement({ montant: 6 }));
  act(() => changeElsewhere(id, () => ({}), 9));
  tap('Payer');
  await screen.findByText('La commande a changé sur une autre caisse : 1.00 CHF restent à payer.');
  act(() => changeElsewhere(id, () => ({}), 4));
  tap('Payer');
  await screen.findByText('La commande a changé sur une autre caisse : 3.00 CHF sont à rendre.');
  // Three attempts later there is still one ticket, and it is open: each refusal came before
  // anything was sold.
  expect(sales()).toMatchObject([{ termine: 0 }]);

  act(() => sellElsewhere(id));
  // The button is called "Finaliser" now, because the 6.00 covers what is left of the order.
  tap('Finaliser');
  await screen.findByText(/^Table 8 encaissée : Caisse 2/);
  screen.getByText(/^6.00 CHF restent à rendre : ouvrez la table 8/);
  expect(screen.queryByRole('dialog', { name: 'Paiement' })).toBeNull();
  expect([ticketStore.getSnapshot().items, paiementStore.getSnapshot().paiements]).toEqual([[], []]);
  // The cart is emptied, but the 6.00 must not vanish with it: it stays under table 8, where the
  // operator can open it and hand the money back.
  expect(TicketLoadingService.findPendingTicketForTable('8')?.paiements).toMatchObject([{ montant: 6 }]);
});

test('a dialog that goes away while its sale is being stored leaves nothing of that in the cart', async () => {
  await payCart(8);
  tap('Encaissement');
  const { saveTicket } = TicketService;
  // Unmounts the dialog at the moment storing begins, then lets the real method run, so the rest
  // of the sale has to finish without a mounted component.
  vi.spyOn(TicketService, 'saveTicket').mockImplementationOnce((...ticket) => {
    cleanup();
    return saveTicket(...ticket);
  });
  tap('Payer');
  // With the dialog gone there is no success message to wait for, so the emptied cart is the sign
  // that the sale is through.
  await waitFor(() => expect(ticketStore.getSnapshot().hasItems).toBe(false));
  expect(sales()).toMatchObject([{ termine: 1, totalTTC: 8 }]);
  expect(paiementStore.getSnapshot().paiements).toEqual([]);
});

test('several payments: a double tap takes one, and what was paid stays when the dialog closes', async () => {
  await payCart(32.4);
  tap('Encaissement');
  tap('CHF 32.40');
  // No more than is shown: the last digit is one too many.
  for (const key of '20.009') tap(key);
  tap('Confirmer');
  const pay = findButton('Payer');
  // Unlike two clicks in one act, the first payment is complete and rendered before the second
  // click. Its detail of 2 is what still marks it as part of a double tap; taken as a new one, it
  // would pay the remaining 12.40.
  await act(async () => void fireEvent.click(pay, { detail: 1 }));
  await act(async () => void fireEvent.click(pay, { detail: 2 }));
  expect(amount()).toBe('CHF 12.40');
  back();
  tap('Encaissement');
  screen.getByText('1 Paiement');
  tap('Supprimer ce paiement');
  await act(async () => tap('Supprimer'));
  expect(amount()).toBe('CHF 32.40');
  // Added directly to the store, without a terminal. The type "carte" is what brings up the
  // warning that removing the line refunds nothing.
  act(() => paiementActions.addPaiement({ montant: 5, modePaiement: { id: 'card', type: 'carte' } }));
  tap('Supprimer ce paiement');
  screen.getByText(/La carte n'est pas remboursée/);
  await act(async () => tap('Supprimer'));

  tap('50');
  // Accessible names join label and amount without a space. The tip is the excess: 50 - 32.40 =
  // 17.60.
  tap('Pourboire17.60');
  await act(async () => tap('Payer'));
  await success();
  // A tip is a positive line beside the price, where change would be negative: 32.40 + 17.60 makes
  // up the whole note.
  expect(payments()).toEqual([
    [
      [32.4, 'normal'],
      [17.6, 'pourboire'],
    ],
  ]);
  // One opening for the 20.00 and one for the 50.00. Removing a payment opens nothing.
  await drawers(2);
});

test('a card payment that was left on a table is still known as one', async () => {
  const { id } = ModePaiementService.createModePaiement({ libelle: 'Carte', type: 'carte' });
  ticketActions.addItem(addArticle('cafe', 4), 2);
  // The stored payment carries just the mode's id, so that it was a card has to be looked up from
  // the mode when the table is loaded.
  await saveOrder('8', [{ montant: 5, modePaiementId: id }]);
  await payCart(null);
  act(() => void TicketLoadingService.loadPendingTicketForTable('8'));
  tap('Encaissement');
  expect(screen.queryByText('Mode inconnu')).toBeNull();
  tap('Supprimer ce paiement');
  screen.getByText(/La carte n'est pas remboursée/);
});

test('an amount that was typed and a tip that was chosen go with the dialog', async () => {
  await payCart(32.4);
  tap('Encaissement');
  tap('50');
  tap('Pourboire17.60');
  back();
  tap('Encaissement');
  expect(amount()).toBe('CHF 32.40');
  tap('50');
  // Change is selected again: a tip left over from the previous opening would silently keep the
  // customer's money.
  expect(findButton('Monnaie17.60').getAttribute('aria-pressed')).toBe('true');
});

test('euros are counted in francs, and the change comes from the drawer’s francs', async () => {
  ModePaiementService.createModePaiement({ libelle: 'Couronnes', type: 'especes_devise', devise: 'SEK' });
  await payCart(23.4);
  tap('Encaissement');
  // Nobody has said what they are worth.
  expect(findButton('Couronnes').disabled).toBe(true);
  tap('Espèces EUR');
  // 23.40 / 0.9365 = 24.987, shown as 24.99. The digits typed next replace this suggestion rather
  // than extend it.
  tap('24.99 €');
  for (const key of '30') tap(key);
  tap('Confirmer');
  tap('Payer');
  await success();
  const [paid, change] = sales()[0]!.paiements;
  // 30 × 0.9365 = 28.095, rounded to 28.10, which leaves 4.70 francs over 23.40. The 5.01 is 30 -
  // 24.99 in euros; converting the 4.70 back would give 5.02.
  expect(paid).toMatchObject({
    montant: 28.1,
    devise: 'EUR',
    montantDevise: 30,
    renduDevise: 5.01,
    renduCHF: 4.7,
  });
  expect(change).toMatchObject({ montant: -4.7, typePaiement: 'retour' });
  expect(printer.jobs).toEqual([]);
});

test.each([
  ['lowered', 12, -8],
  ['nothing left to pay', 0, -20],
])('a total that was %s after 20 were paid gives the rest back', async (_, total, change) => {
  await payCart(30);
  paiementActions.setMontantTotal(30);
  paiementActions.addPaiement({ montant: 20, modePaiement: ModePaiementService.getActiveModes()[0] });
  // The discount is whatever brings 30 down to the wanted total: 18 for 12, so 20 - 12 = 8 goes
  // back, and 30 for 0, so all 20 do.
  act(() => void ticketActions.setRemiseGlobale({ type: 'montant', valeur: 30 - total, libelle: '' }));
  // Nothing else is tapped: opening the dialog on a cart that is already covered finishes the
  // sale.
  tap('Encaissement');
  await success();
  expect(payments()).toEqual([
    [
      [20, 'normal'],
      [change, 'retour'],
    ],
  ]);
});

test('money goes back in cash: no drawer by itself, and no euros', async () => {
  await payCart(-15);
  tap('Encaissement');
  expect(findButton('Espèces EUR').disabled).toBe(true);
  tap('Rembourser');
  await screen.findByText('Remboursement finalisé !');
  // A refund is one negative "retour" line, with no payment beside it.
  expect(payments()).toEqual([[[-15, 'retour']]]);
  expect(printer.jobs).toEqual([]);
});

test('a sale that can’t be stored can be tried again, and keeps its payment', async () => {
  expectConsole('Erreur lors de la finalisation du ticket');
  const onDateError = vi.fn();
  await payCart(20, { onDateError });
  const save = vi.spyOn(TicketService, 'saveTicket');
  // The two failures are used up in turn, and the third attempt reaches the real method. The first
  // shows a message, the second goes to onDateError instead.
  save.mockRejectedValueOnce(new Error('disk full'));
  save.mockRejectedValueOnce(new DeviceDateError(new Date()));
  tap('Encaissement');
  tap('50');
  tap('Payer');
  await screen.findByText('Erreur lors de la finalisation du ticket');
  tap('Finaliser');
  await waitFor(() => expect(onDateError).toHaveBeenCalledOnce());
  tap('Finaliser');
  await success();
  // After three attempts the 50 is there once: finalizing again must reuse the payment rather than
  // take another.
  expect(payments()).toEqual([
    [
      [50, 'normal'],
      [-30, 'retour'],
    ],
  ]);
  // Taken from its printer, it would be tried again in the next test.
  await drawers(1);
});

test('the one-tap payment pays by itself, unless the dialog is closed first', async () => {
  const initialPaymentMode = ModePaiementService.getActiveModes()[1];
  await payCart(20, { initialPaymentMode });
  tap('Encaissement');
  back();
  // Gives a payment that closing failed to cancel the time to go through; checking at once would
  // prove nothing.
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(payments()).toEqual([]);
  tap('Encaissement');
  await success();
  expect(sales()[0]!.paiements[0]!.modePaiementId).toBe(initialPaymentMode!.id);
});

test('a part of a bill is a sale of its own, and what it holds leaves the order', async () => {
  ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} });
  ticketActions.addItem(addArticle('vin', 30), 1);
  const order = await saveOrder('5');
  TicketLoadingService.loadPendingTicketForTable('5');
  const [line] = SeparationNoteService.getRemainder(order).items;
  // A third of the 30.00 line is a share of 10.00, which leaves 20.00 on the order and in the
  // cart.
  const [share] = SeparationNoteService.explodeLine(line!, 3);
  await payCart(null, { separationContext: SeparationNoteService.preparePart(order, [share!]) });
  tap('Encaissement');
  expect(amount()).toBe('CHF 10.00');
  tap('Payer');
  await success();
  // The order comes first, still unpaid, and the part is a second ticket holding its own payment.
  expect(payments()).toEqual([[], [[10, 'normal']]]);
  expect(TicketService.getTicketById(order)).toMatchObject({ table: '5', totalTTC: 20 });
  expect(ticketStore.getSnapshot().total).toBe(20);
  await drawers(1);
});

test('a discount on the whole sale takes its part of the VAT, as on the receipt', () => {
  // Before the discount the items came to 10.00 with 0.7493 VAT. The sale keeps 8/10 of that,
  // 0.5994, shown as 0.60, and the net is 8.00 - 0.60 = 7.40.
  render(<TicketSummary items={[]} total={8} tax={0.7493} montantRemise={2} />, { wrapper: AroundScreen });
  expect(document.body.textContent).toMatch(/-2\.00.*7\.40.*0\.60.*8\.00/);
});
