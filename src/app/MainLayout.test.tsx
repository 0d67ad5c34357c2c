// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ScriptedCardReader } from '../../device/testing/ScriptedCardReader';
import { cartOperation } from '../cart/operation/cartOperation';
import { paiementActions } from '../cart/paiements/paiementStore';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { DefaultConfigService } from '../data/DefaultConfigService';
import { RealmService } from '../data/RealmService';
import { AuthService } from '../operators/AuthService';
import { UserInitializationService } from '../operators/UserInitializationService';
import { UserService } from '../operators/UserService';
import { PaiementProvider } from '../payment/PaiementProvider';
import { ModePaiementService } from '../payment_modes/ModePaiementService';
import { TicketProvider } from '../sale/start/TicketProvider';
import { drawnComponents } from '../testing/drawnComponents';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { resizeWindow } from '../testing/resizeWindow';
import { writeSettings } from '../testing/writeSettings';
import { ThemeProvider } from '../ui/theme/ThemeProvider';
import { ToastProvider } from '../ui/toasts/ToastProvider';
import { MainLayout } from './MainLayout';

const KEEP = 'Garder le panier et déconnecter';
const CLEAR = 'Vider le panier et déconnecter';

let register: TestRegister;
let cardReader: ScriptedCardReader;
/**
 * Counts the calls of onNavigateToLogin. The layout stays drawn after a log-out, so a test can go
 * on looking at it.
 */
let logOuts: number;

beforeEach(async () => {
  cardReader = new ScriptedCardReader();
  register = await freshRegister({ cardReader });
  DefaultConfigService.initializeDefaultConfigurations();
  await UserInitializationService.initializeGroupsAndPermissionsOnly();
  const anne = UserService.createUser({ nom: 'Durand', prenom: 'Anne', groupeId: 'manager' });
  const luc = UserService.createUser({ nom: 'Morel', prenom: 'Luc' });
  // Eva is inactive but has a card, for the case of a known card whose owner may no longer work
  // here.
  const eva = UserService.createUser({ nom: 'Blanc', prenom: 'Eva', actif: false });
  UserService.setNfcCard(anne.id, '01');
  UserService.setNfcCard(luc.id, '02');
  UserService.setNfcCard(eva.id, '03');
  UserService.setDallasBadge(luc.id, '1F09');
  UserService.setDallasBadge(eva.id, '2A');
  await AuthService.login(anne);
  logOuts = 0;
});
afterEach(async () => {
  cleanup();
  // The cart lives in a module, not in React: unmounting doesn't empty it, and its lines would
  // reach the next test.
  await ticketActions.clearCart();
  await register.close();
});

type Options = { width?: number; height?: number } & Parameters<typeof writeSettings>[0];

async function open({ width = 1280, height = 800, ...settings }: Options = {}) {
  // Settings and window size are set before the first render, so the layout starts out with them.
  writeSettings(settings);
  resizeWindow(width, height);
  render(
    <ThemeProvider>
      <TicketProvider>
        <ToastProvider>
          <PaiementProvider>
            <MainLayout onNavigateToLogin={() => logOuts++} onResetData={async () => {}} />
          </PaiementProvider>
        </ToastProvider>
      </TicketProvider>
    </ThemeProvider>,
  );
  // A card laid before the layout listens to the reader could go unheard.
  await waitFor(() => expect(cardReader.isHeard).toBe(true));
}

/** As a badge reader does it. */
function type(text: string) {
  // The keys go to the focused element, or the body if there is none, and bubble up from there:
  // '42' is sent as 4, 2, Enter.
  for (const key of [...text, 'Enter']) fireEvent.keyDown(document.activeElement!, { key });
  // The empty act lets the effects and resolved promises set off by the keys finish before the
  // test looks.
  return act(async () => {});
}
const press = (text: string) => fireEvent.click(screen.getByText(text));
const operator = () => screen.getByLabelText('Se déconnecter').textContent;
const tab = () => screen.getByRole('tab', { selected: true }).textContent;
const question = () => screen.queryByText(/Que souhaitez-vous faire/)?.textContent;

test('the next operator takes over with a badge, and decides what becomes of the cart', async () => {
  await open({ dallas_badge_enabled: 'true', dallas_badge_prefix: 'abc' });
  act(() => void ticketActions.addItem({ id: 'cafe', prix: 4.5 }, 3));
  // Leaving the sale first makes it visible that a takeover leads back to 'caisse'.
  press('Rapports');

  // Case doesn't matter: the prefix is stored as 'abc' and the badge as '1F09', yet 'ABC1f09'
  // finds Luc.
  await type('ABC1f09');
  expect(question()).toBe('Vous avez 3 articles dans le panier. Que souhaitez-vous faire ?');
  press(KEEP);
  expect(operator()).toContain('Morel Luc');
  expect(tab()).toContain('Caisse');
  expect(AuthService.getCurrentUser()?.nom).toBe('Morel');
  expect(ticketStore.getSnapshot().itemCount).toBe(3);
  // A takeover swaps the operator in place, without passing through the log-in screen.
  expect(logOuts).toBe(0);

  // Taken away and put back at once: nothing was meant.
  await type('ABCoff');
  expect(question()).toBeTruthy();
  await type('ABC1f09');
  expect(question()).toBeUndefined();

  act(() => ticketActions.setTable('5'));
  await type('ABCoff');
  press(CLEAR);
  // Otherwise what is sold next would go to that table, as a second order.
  expect(ticketStore.getSnapshot()).toMatchObject({ hasItems: false, tableNumber: null });
  // The first 'ABCoff' was withdrawn by the badge coming back, so only the second one counts.
  expect(logOuts).toBe(1);
});

test('nobody leaves a guest whose card may have paid: the operator reads why, and goes on once that is known', async () => {
  await open();
  act(() => {
    ticketActions.addItem({ id: 'cafe', prix: 4.5 });
    // An unsettled card payment holds up the log-out before the question about the cart is even
    // asked.
    paiementActions.setAVerifier([{ id: 'card', montant: 4.5 }]);
  });
  fireEvent.click(screen.getByLabelText('Se déconnecter'));
  screen.getByText(/Un paiement du panier en cours est à vérifier/);
  expect(question()).toBeUndefined();
  // Emptying the list is enough: the log-out asked for earlier goes on to its question without
  // another press.
  act(() => paiementActions.setAVerifier([]));
  expect(question()).toBeTruthy();
});

test('a badge taken away during a payment logs out when it has ended, unless it was put back', async () => {
  await open({ dallas_badge_enabled: 'true', dallas_badge_prefix: 'abc' });
  act(() => void ticketActions.addItem({ id: 'cafe', prix: 4.5 }));
  await type('ABC1f09');
  press(KEEP);
  for (const [frames, asks] of [
    [['ABCoff', 'ABC1f09'], false],
    [['ABCoff'], true],
  ] as const) {
    let end = () => {};
    // The executor hands its resolver to `end`, so cartOperation stays busy until the test ends
    // the payment.
    const paying = cartOperation.run(() => new Promise<void>((paid) => (end = paid)));
    for (const frame of frames) await type(frame);
    // Neither frame may open the question while the payment runs; what they add up to is decided
    // when it ends.
    expect(question()).toBeUndefined();
    await act(async () => {
      end();
      await paying;
    });
    expect(question() !== undefined).toBe(asks);
  }
});

test('who takes over while a sale still shows as paid doesn’t get its lines', async () => {
  await open({ dallas_badge_enabled: 'true', dallas_badge_prefix: 'abc', auto_print_ticket: 'false' });
  act(() => void ticketActions.addItem({ id: 'cafe', prix: 4.5 }));
  press('Encaissement');
  press('Payer');
  await screen.findByText('Paiement finalisé !');
  // The paid lines are still in the store, but they are no open cart: Luc gets no question, and
  // the lines go.
  await type('ABC1f09');
  expect(question()).toBeUndefined();
  expect(operator()).toContain('Morel Luc');
  expect(ticketStore.getSnapshot().hasItems).toBe(false);
});

test('the bar follows what becomes of who works here, and a deleted operator leaves when the payment has ended', async () => {
  await open();
  act(() => void ticketActions.addItem({ id: 'cafe', prix: 4.5 }));
  const { id } = AuthService.getCurrentUser()!;
  const luc = UserService.getAllUsers().find(({ nom }) => nom === 'Morel')!;
  // First a colleague's group changes, then that of Anne, who is logged in. The bar has to follow
  // her record without a new log-in.
  act(() => void UserService.changeUserGroup(luc.id, 'manager'));
  expect(operator()).toContain('Manager');
  act(() => void UserService.changeUserGroup(id, 'responsable'));
  expect(operator()).toContain('Responsable');

  let endPayment = () => {};
  const payment = cartOperation.run(() => new Promise<void>((resolve) => (endPayment = resolve)));
  // useDeletedOperator logs out through cartOperation.whenFree, so it waits for the payment. Luc
  // has to remain active for this: with no active user left, mustLeave is false.
  act(() => UserService.deleteUser(id));
  expect(logOuts).toBe(0);
  endPayment();
  await payment;
  expect(logOuts).toBe(1);
  expect(ticketStore.getSnapshot().itemCount).toBe(1);
});

test('who was deleted in the moment of the log-in doesn’t get in', async () => {
  const luc = UserService.getAllUsers().find(({ nom }) => nom === 'Morel')!;
  await AuthService.login(luc);
  // The deletion comes before the layout is mounted, so no later change announces it. Only the
  // look that useDeletedOperator takes on mounting can find it.
  UserService.deleteUser(luc.id);
  await open();
  expect(logOuts).toBe(1);
});

test('who is made inactive while the question about the cart is open stays out', async () => {
  await open({ dallas_badge_enabled: 'true', dallas_badge_prefix: 'abc' });
  act(() => void ticketActions.addItem({ id: 'cafe', prix: 4.5 }));
  await type('ABC1f09');
  // Luc was still active when his badge was read, so he has to be checked again once the question
  // is answered.
  UserService.updateUser(UserService.getUserByDallasBadge('1F09')!.id, { actif: false });
  press(KEEP);
  expect(operator()).toContain('Durand Anne');
});

// The columns are the card's byte, the operator shown afterwards and the number of log-outs. Byte
// 0x01 matches the card stored as '01'. Anne's own card logs her out, Luc's puts him in her place,
// and the other two change nothing.
test.each([
  ['the own card', 0x01, 'Durand Anne', 1],
  ["another operator's card", 0x02, 'Morel Luc', 0],
  ['the card of somebody who left', 0x03, 'Durand Anne', 0],
  ['an unknown card', 0x04, 'Durand Anne', 0],
])('%s', async (_, card, name, expectedLogOuts) => {
  const lookUp = vi.spyOn(UserService, 'getUserByNfcCard');
  await open();
  cardReader.lay(card);
  // Two of the rows expect that nothing changes. Without waiting for the look-up they would pass
  // before the card was even read.
  await waitFor(() => expect(lookUp).toHaveBeenCalled());
  lookUp.mockRestore();
  expect(operator()).toContain(name);
  expect(logOuts).toBe(expectedLogOuts);
});

test('nothing is sold on a tablet before the obligatory cash session is open', async () => {
  expectConsole('ensureOfflineDefaultPaymentModes');
  await open({ cash_drawer_mode: 'obligatoire' });
  expect(screen.getByText("Aucune session n'est actuellement ouverte.")).toBeTruthy();
  const refuses = async (code: string) => {
    for (const key of [...code, 'Enter']) fireEvent.keyDown(document.body, { key });
    await screen.findByText(new RegExp(`^« ${code} » n'est sur aucun ticket`));
  };
  await refuses('42');
  // The rule holds for tablets only: at a height of 599 the sale appears without a session, and at
  // 800 it is gone again.
  resizeWindow(1280, 599);
  expect(screen.getByText(/^Panier/)).toBeTruthy();
  resizeWindow(1280, 800);
  expect(screen.queryByText(/^Panier/)).toBeNull();
  const realm = RealmService.getRealm();
  // An open session in the database is enough: the layout follows it and brings up the sale by
  // itself.
  act(() =>
    realm.write(
      () => void realm.create('SessionCaisse', { id: 's', statut: 'ouverte', dateOuverture: new Date() }),
    ),
  );
  expect(screen.getByText(/^Panier/)).toBeTruthy();
  press('Fond de caisse');
  press('Fermer la caisse');
  // After 'Fermer la caisse' a code is refused again, as it was before the session was opened.
  await refuses('43');
});

test('what is scanned while somebody looks at the journal is refused aloud, and sold once the sale is back', async () => {
  await open();
  press('Tickets');
  await type('42');
  await screen.findByText(/^« 42 » n'est sur aucun ticket/);
  press('Caisse');
  // No article has this code, so the sale's own "not recognised" message proves that the sale took
  // it and not ScanRefusal.
  await type('43');
  await screen.findByText('Code-barres non reconnu');
  expect(screen.queryByText(/^« 43 »/)).toBeNull();
});

test('a narrow window leads to the tabs through a menu, and the sale goes on behind them', async () => {
  await open({ width: 768 });
  // Keeping the node itself lets the end of the test tell a hidden sale from one drawn anew, which
  // would leave this node disconnected.
  const sale = screen.getByText(/^Panier/);
  expect(screen.queryByRole('tab', { name: /Rapports/ })).toBeNull();
  fireEvent.click(screen.getByLabelText('Navigation'));
  press('Rapports');
  expect(screen.queryByText('Caisse')).toBeNull();
  await screen.findAllByText('Dashboard');
  // One pixel decides: 768 still has the menu, 769 shows the tabs.
  resizeWindow(769, 800);
  expect(tab()).toContain('Rapports');
  expect(sale.isConnected).toBe(true);
});

test('the rail stays as it was left, whoever works next', async () => {
  await open();
  expect(screen.getByText('Recherche')).toBeTruthy();
  press('Actions');
  await waitFor(() => expect(screen.queryByText('Recherche')).toBeNull());
  // Unmounting throws the React state away, so a rail that is still folded afterwards must come
  // from the stored setting.
  cleanup();
  await open();
  expect(screen.queryByText('Recherche')).toBeNull();
});

test('the terminal shows where a payment mode needs it, and only there', async () => {
  await ModePaiementService.ensureOfflineDefaultPaymentModes();
  await open();
  expect(screen.queryByLabelText(/^Gestion terminal/)).toBeNull();
  cleanup();
  const [mode] = ModePaiementService.getActiveModes();
  const realm = RealmService.getRealm();
  // A single active mode with a terminal is enough to bring up the indicator.
  realm.write(() => Object.assign(mode!, { tpeEnabled: true, tpeType: 'worldline_tim' }));
  await open();
  expect(await screen.findByLabelText('Gestion terminal : Déconnecté')).toBeTruthy();
});

test('a tap draws what it changes, not the bar above the sale, nor the sale behind another tab', async () => {
  await open();
  act(() => void ticketActions.addItem({ id: 'cafe', prix: 4.5 }));
  // The first article is added beforehand, so that the step from an empty to a filled cart isn't
  // measured.
  const sold = drawnComponents(() => act(() => void ticketActions.addItem({ id: 'the', prix: 4 })));
  // Shows that drawing was recorded at all; without this the absences checked next would prove
  // nothing.
  expect(sold).toContain('Text');
  for (const name of ['MainLayout', 'TopNavigationBar', 'CenterArea']) expect(sold).not.toContain(name);

  const moved = drawnComponents(() => press('Rapports'));
  expect(moved).toContain('TopNavigationBar');
  // The sale is memoised in MainLayout and learns of the tab through isSaleShown, which remains
  // the same object, so its props don't change with the tab.
  for (const name of ['OperatorArea', 'CashierScreen', 'CenterArea']) expect(moved).not.toContain(name);
  // The reports are fetched lazily; waiting for them keeps that work from finishing after the
  // test.
  await screen.findByText('Panier Moyen');
});
