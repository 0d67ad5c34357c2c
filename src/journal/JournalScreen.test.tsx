// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { playWorldlineTerminal } from '../../fakes/worldline_terminal/playWorldlineTerminal';
import { cartOperation } from '../cart/operation/cartOperation';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { CashSessionService } from '../cash_session/CashSessionService';
import { QL_DEFAULT_IDS } from '../data/QL_DEFAULT_IDS';
import { RealmService } from '../data/RealmService';
import { AuthService } from '../operators/AuthService';
import { UserInitializationService } from '../operators/UserInitializationService';
import { UserService } from '../operators/UserService';
import { TicketFinalizationService } from '../payment/TicketFinalizationService';
import { ModePaiementService } from '../payment_modes/ModePaiementService';
import { platform } from '../platform/platform';
import { DashboardService } from '../reports/DashboardService';
import { WorldlineTimService } from '../terminals/WorldlineTimService';
import { AroundScreen } from '../testing/AroundScreen';
import { addArticle } from '../testing/addArticle';
import { addMode } from '../testing/addMode';
import { drawnComponents } from '../testing/drawnComponents';
import { expectConsole } from '../testing/expectConsole';
import { findButton } from '../testing/findButton';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { resizeWindow } from '../testing/resizeWindow';
import { sellVente } from '../testing/sellVente';
import { writeSettings } from '../testing/writeSettings';
import { readTicket } from '../tickets/readTicket';
import { TicketService } from '../tickets/TicketService';
import { JournalScreen } from './JournalScreen';

let register: TestRegister;
let terminal: ReturnType<typeof playWorldlineTerminal>;
/**
 * One mock serves all tests, so `afterEach` has to forget its calls, or a later
 * `toHaveBeenCalledTimes(1)` would count them too.
 */
const onReopenTicket = vi.fn();

beforeEach(async () => {
  // The register comes first, because the settings, groups and users that follow are stored in it.
  register = await freshRegister();
  terminal = playWorldlineTerminal();
  platform.worldlineTim = terminal.sdk;
  writeSettings({ tim_terminal_id: '4711' });
  await UserInitializationService.initializeGroupsAndPermissionsOnly();
  const { id } = UserService.createUser({ nom: 'Durand', prenom: 'Anne' });
  // The seller joins the group "manager" before the login. The last test takes the rights from
  // this same group while the seller is still at work.
  RealmService.getRealm().write(() => {
    RealmService.getRealm().find('Utilisateur', id)!.groupeId = 'manager';
  });
  await AuthService.login(UserService.getUserById(id)!);
  // A wide window, in which the receipt stands beside the list; tests for a phone make it smaller
  // themselves.
  resizeWindow(1280, 800);
});
// The screen goes first, so that it no longer reacts while the cart is emptied. The register
// closes last, when nothing here needs its data any more.
afterEach(async () => {
  cleanup();
  vi.restoreAllMocks();
  onReopenTicket.mockReset();
  await ticketActions.clearCart();
  await WorldlineTimService.dispose();
  await register.close();
});

const show = () => render(<JournalScreen onReopenTicket={onReopenTicket} />, { wrapper: AroundScreen });
const tap = (name: string) => fireEvent.click(findButton(name));
/**
 * Expects the actions of a ticket to be open, and picks a reason before it confirms.
 */
function cancel(): void {
  tap('Annuler le ticket');
  fireEvent.click(screen.getByText('Erreur de paiement'));
  tap("Confirmer l'annulation");
}
/** What the next question or message says. */
const read = (text: RegExp) => screen.findByText(text);
/**
 * One row for each line of the cart: name, quantity, discount, total. It is a function so that it
 * reads the cart as it is at that moment.
 */
const cart = () =>
  ticketStore
    .getSnapshot()
    .items.map(({ article, quantity, remise, total }) => [article.nom, quantity, remise, total]);

/**
 * Sells for 22.00 with a card mode that is tied to the played terminal, so that cancelling the
 * sale starts a refund there. `values` come last and may replace anything, but whoever passes
 * other lines has to keep their sum at 22 to match the payment.
 */
function sellByCard(values: Partial<Parameters<typeof sellVente>[0]> = {}): string {
  const mode = { libelle: 'Carte', type: 'carte', tpeEnabled: true, tpeType: 'worldline_tim' };
  const modePaiementId = ModePaiementService.createModePaiement(mode).id;
  const paiements = [{ montant: 22, modePaiementId }];
  return sellVente({ numero: '01-0042', totalTTC: 22, paiements, ...values });
}

test('the newest sale is read beside the list, and both follow what another register does to it', async () => {
  // One second older, which makes 01-0042 the newest sale and the one shown at the start.
  sellVente({ numero: '01-0041', dateCreation: new Date(Date.now() - 1000), caissier: 'Luc' });
  const id = sellVente({ numero: '01-0042', caissier: 'Zoé' });
  show();
  await read(/^Ticket 01-0042$/);
  screen.getByText(/VENDEUR : Zoé/);
  fireEvent.click(screen.getByText('01-0041'));
  screen.getByText(/VENDEUR : Luc/);
  fireEvent.click(screen.getByText('01-0042'));
  // Cancelled through the service and not through the screen, as a change from elsewhere would
  // arrive.
  await act(() => TicketService.cancelTicket(id, 'Doublon'));
  // Once in the list and once on the receipt.
  expect(screen.getAllByText('ANNULÉ')).toHaveLength(2);
  screen.getByText(/Motif: Doublon/);
  tap('Actions');
  findButton('Réactiver le ticket');
  // A cancelled ticket can be reactivated but not reopened.
  expect(screen.queryByText('Rouvrir le ticket')).toBeNull();
  tap('Fermer');

  // The search also finds the seller's name, in lower case too.
  fireEvent.change(screen.getByRole('searchbox'), { target: { value: 'luc' } });
  await waitFor(() => expect(screen.queryByText('01-0042')).toBeNull());
});

test('the tab opens with the sales in view: the others, and the lines of the receipt, aren’t drawn one by one', async () => {
  addArticle('Vin', 30);
  const receipt = { lignes: Array.from({ length: 20 }, () => ({ article: 'Vin', quantite: 1 })) };
  // 40 sales with 20 lines each make 800 lines, so drawing each as a component of its own would
  // far exceed the limit of 200 below.
  for (let i = 0; i < 40; i++) sellVente({ numero: `01-${i}`, caissier: 'Zoé', ...receipt });
  const drawn = drawnComponents(show);
  // Without this check, a screen that hasn't drawn any receipt yet would pass the limit as well.
  expect(drawn).toContain('TicketPreview');
  expect(drawn.length).toBeLessThan(200);
});

test('sales that can’t be read are said to be so, and read again when asked', async () => {
  expectConsole('Erreur lors du chargement des tickets', 'Lecture de la devise active impossible');
  sellVente({ numero: '01-0042' });
  show();
  await read(/^Ticket 01-0042$/);
  // With the database closed, the search in the next line has to read again and fails.
  RealmService.close();
  fireEvent.change(screen.getByRole('searchbox'), { target: { value: '42' } });
  await read(/n'a pas pu être chargé/);
  // The data can be read again from here on, but the list comes back when the user asks for it.
  await act(() => RealmService.init());
  tap('Réessayer');
  await read(/^01-0042$/);
});

test('on a phone a sale is read in a dialog', async () => {
  resizeWindow(390, 844);
  sellVente({ numero: '01-0042' });
  show();
  fireEvent.click(await screen.findByText('01-0042'));
  await read(/^Ticket 01-0042$/);
  // The rule across the receipt is exactly 32 characters wide. Line breaks count as blanks in this
  // comparison, so the blank or the end on either side rules out a longer one.
  screen.getByText(/(^| )-{32}( |$)/);
});

test('a sale goes back into the cart as it was sold, whoever is missing there is named, and it no longer counts', async () => {
  // These three articles exist in the register; "gone", which is sold below, does not.
  for (const [name, prix] of [
    ['Jambon', 4],
    ['Vin', 30],
    ['Café', 4.5],
  ] as const)
    addArticle(name, prix);
  // The lines cover a weighed quantity, a full discount and a partial one: 2.5 × 4 = 10, 30 − 30 =
  // 0, 3 × 4.50 − 1.50 = 12, and 2 × 17 = 34 for the missing article. Together they make the 56 of
  // the total.
  const id = sellVente({
    numero: '01-0042',
    totalTTC: 56,
    lignes: [
      { article: 'Jambon', quantite: 2.5, prixUnitaire: 4, prixTotal: 10, tauxTVA: 2.6 },
      { article: 'Vin', quantite: 1, prixUnitaire: 30, prixTotal: 0, remise: 30, tauxTVA: 8.1 },
      { article: 'Café', quantite: 3, prixUnitaire: 4.5, prixTotal: 12, remise: 1.5, tauxTVA: 8.1 },
      { article: 'gone', quantite: 2, prixUnitaire: 17, prixTotal: 34, tauxTVA: 2.6 },
    ],
  });
  // Something is in the cart already, so reopening first has to ask whether it may be replaced.
  ticketActions.addItem({ id: 'Café', nom: 'Café' });
  show();
  await read(/^Ticket 01-0042$/);
  screen.getByText(/2 Article inconnu +17\.00 34\.00 CHF \(A\)/);
  tap('Actions');
  tap('Rouvrir le ticket');
  await read(/contient déjà 1 article/);
  tap('Confirmer');
  await read(/Voulez-vous rouvrir/);
  tap('Rouvrir le ticket');
  await waitFor(() => expect(onReopenTicket).toHaveBeenCalledTimes(1));
  // The Café from before is gone: the quantity is the 3 that were sold, not 4. Discounts and the
  // fraction come back unchanged, and the missing article has no line.
  expect(cart()).toEqual([
    ['Jambon', 2.5, 0, 10],
    ['Vin', 1, 30, 0],
    ['Café', 3, 1.5, 12],
  ]);
  // What couldn't go back is named with its quantity and the total of its line, 34.00.
  screen.getByText(/2 x \(34.00 CHF\)/);
  expect(readTicket(id)).toMatchObject({ annule: true, motifAnnulation: 'Ticket rouvert pour modification' });
});

test('a sale that can’t be cancelled leaves nothing in the cart that could be paid again', async () => {
  expectConsole("Erreur lors de l'annulation du ticket", 'Ticket 01-0042: reopen');
  addArticle('Café', 4.5);
  const lignes = [{ article: 'Café', quantite: 1, prixUnitaire: 4.5, prixTotal: 4.5 }];
  const modes = (['carte', 'especes'] as const).map((type) =>
    ModePaiementService.createModePaiement({ libelle: type, type }),
  );
  // The 4.50 is split into 4.00 by card and 0.50 in cash, because the question treats them
  // differently: the card isn't refunded, the cash is to be handed back.
  const paiements = modes.map(({ id, type }) => ({
    montant: type === 'carte' ? 4 : 0.5,
    modePaiementId: id,
  }));
  const id = sellVente({ numero: '01-0042', lignes, paiements });
  show();
  await read(/^Ticket 01-0042$/);
  tap('Actions');
  tap('Rouvrir le ticket');
  await read(/débitée de 4\.00 CHF et n'est pas remboursée\.\s+À rendre en espèces : 0\.50 CHF/);
  const { write } = platform.database;
  // Storing fails from here on, after the sale and the question are through, so the failure hits
  // the reopening itself.
  platform.database.write = () => {
    throw new Error('ENOSPC');
  };
  tap('Rouvrir le ticket');
  await read(/Impossible de rouvrir le ticket/);
  // Put back by hand, since this is a plain assignment and not a mock that `afterEach` would
  // restore.
  platform.database.write = write;
  // The sale is still valid and paid. Were its articles left in the cart, the guest could be
  // charged for them twice.
  expect(cart()).toEqual([]);
  // `annule` may also be unset on a valid sale, so this doesn't ask for `false`.
  expect(readTicket(id)!.annule).not.toBe(true);
  expect(onReopenTicket).not.toHaveBeenCalled();
});

test('a refused refund asks whether to cancel without it; a second tap starts no second one', async () => {
  const id = sellByCard();
  // The bank refuses every attempt, the second one further down included.
  terminal.guest = () => ({ declined: 'DECLINED_GENERIC' });
  show();
  await read(/^Ticket 01-0042$/);
  tap('Actions');
  tap('Annuler le ticket');
  fireEvent.click(screen.getByText('Erreur de paiement'));
  const confirm = findButton("Confirmer l'annulation");
  // Two taps on the same button with no wait in between; the count of started transactions below
  // must still be one.
  confirm.click();
  confirm.click();
  // The device is turned while the terminal is at work.
  resizeWindow(390, 844);
  await read(/Paiement refusé par la banque/);
  expect(terminal.calls.filter((call) => call.startsWith('startTransaction'))).toHaveLength(1);
  tap('Retour');
  // Going back after the refusal leaves the sale as it was.
  expect(readTicket(id)!.annule).not.toBe(true);
  // Tried again until the tap succeeds, as the actions may not be back at once.
  await waitFor(() => tap('Annuler le ticket'));
  fireEvent.click(screen.getByText('Erreur de paiement'));
  tap("Confirmer l'annulation");
  // Shown at once, before the terminal has answered.
  screen.getByText('Préparation du remboursement...');
  await read(/Paiement refusé par la banque/);
  tap('Annuler quand même');
  await read(/le remboursement terminal n'a pas été effectué/);
  // Cancelled with its reason although no money went back, which the message says.
  expect(readTicket(id)).toMatchObject({ annule: true, motifAnnulation: 'Erreur de paiement' });
  // The refund has to end its operation on the cart, even when it was refused.
  expect(cartOperation.isRunning()).toBe(false);
  tap('OK');
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('a refunded sale that is made valid again is paid again by reopening it, as the question says', async () => {
  addArticle('Vin', 22);
  sellByCard({ lignes: [{ article: 'Vin', quantite: 1, prixUnitaire: 22, prixTotal: 22 }] });
  show();
  await read(/^Ticket 01-0042$/);
  tap('Actions');
  cancel();
  await read(/Remboursement \S+ effectué/);
  tap('OK');
  tap('Actions');
  tap('Réactiver le ticket');
  await read(/remboursée de 22\.00 CHF : le client doit payer à nouveau\..*« Rouvrir le ticket »/);
  tap('Réactiver le ticket');
  await read(/réactivé avec succès/);
  tap('OK');
  tap('Actions');
  tap('Rouvrir le ticket');
  // The text ends here: the card got its 22.00 back already, so nothing is left to be returned.
  await read(/original sera annulé\.$/);
  tap('Rouvrir le ticket');
  await waitFor(() => expect(onReopenTicket).toHaveBeenCalled());
  expect(cart()).toEqual([['Vin', 1, 0, 22]]);
  addMode('cash', 'especes');
  // The reopened articles are paid in cash, which makes a second sale of 22.00 beside the
  // cancelled first one.
  await TicketFinalizationService.finalizeTicket({
    ...ticketStore.getSnapshot(),
    paiements: [{ montant: 22, modePaiement: { id: 'cash' } }],
  });
  // 864e5 milliseconds are one day, so the period reaches from yesterday to tomorrow and surely
  // holds both sales.
  const day = [new Date(Date.now() - 864e5), new Date(Date.now() + 864e5)] as const;
  const { stats, paymentModes } = await DashboardService.getClosingFigures(...day);
  // One payment of 22 and not two: if the first sale still counted, the total would be 44.
  expect([stats.totalCA, paymentModes.map(({ montant }) => montant)]).toEqual([22, [22]]);
  // Valid once more, the first sale would count beside the new one.
  tap('Actions');
  tap('Réactiver le ticket');
  await read(/si ses articles ont été payés depuis, ils compteront deux fois/);
});

test('who cancels a voucher that gave change reads what the guest gives back, and that no printer is there for it', async () => {
  expectConsole('Ticket 01-0042: print');
  addMode('bon', 'autre');
  addMode('cash', 'especes');
  // The voucher of 15.00 pays for 12.35, and the change of 2.65 is stored as a negative cash
  // payment. Cancelling turns both around: the guest returns 2.65 in cash and the voucher is to be
  // given back.
  const paiements = [
    { montant: 15, modePaiementId: 'bon' },
    { montant: -2.65, modePaiementId: 'cash', typePaiement: 'retour' },
  ];
  sellVente({ numero: '01-0042', totalTTC: 12.35, paiements });
  show();
  await read(/^Ticket 01-0042$/);
  tap('Actions');
  tap('Réimprimer le ticket');
  await read(/Erreur: Aucune imprimante de caisse configurée/);
  tap('OK');
  // The actions are still open after the failed print, so they aren't opened again.
  cancel();
  await read(/succès\.\s+Le client rend en espèces : 2\.65 CHF\s+À rendre ou à annuler : bon 15\.00 CHF$/);
  // Valid again, the sale moves the same cash the other way.
  tap('OK');
  tap('Actions');
  tap('Réactiver le ticket');
  await read(/Voulez-vous réactiver le ticket 01-0042 \?\s+À rendre en espèces : 2\.65 CHF/);
});

test('who cancels what was paid at a card terminal of its own, or takes that back, reads what the card needs by hand', async () => {
  // This mode is given no terminal, unlike the one in `sellByCard`, so the register can't refund
  // it and names the amount instead.
  addMode('Carte', 'carte');
  sellVente({ numero: '01-0042', paiements: [{ montant: 15, modePaiementId: 'Carte' }] });
  show();
  await read(/^Ticket 01-0042$/);
  tap('Actions');
  cancel();
  await read(/annulé avec succès\.\s+À rendre ou à annuler : Carte 15\.00 CHF$/);
  tap('OK');
  tap('Actions');
  tap('Réactiver le ticket');
  await read(/01-0042 \?\s+À payer à nouveau, si rendu ou annulé : Carte 15\.00 CHF$/);
});

test('who reopens what went to the room, with its tip, is told so, and of no card', async () => {
  addMode('Chambre', 'autre');
  // The tip is a payment of its own kind and is listed with its own mode, beside the 15.00 for the
  // room.
  const tip = { montant: 2, modePaiementId: QL_DEFAULT_IDS.modePourboireTpe, typePaiement: 'pourboire' };
  sellVente({ numero: '01-0042', paiements: [{ montant: 15, modePaiementId: 'Chambre' }, tip] });
  show();
  await read(/^Ticket 01-0042$/);
  tap('Actions');
  tap('Rouvrir le ticket');
  // The text has to end after these two amounts, so a word about a debited card would fail the
  // test.
  await read(/sera annulé\.\s+À rendre ou à annuler : Chambre 15\.00 CHF, Pourboire TPE 2\.00 CHF$/);
});

test('a payment is booked under another mode; cash that only comes now isn’t expected, and that is said', async () => {
  await CashSessionService.ouvrirSession({ fondsParDevise: {} });
  addMode('Chambre', 'autre');
  addMode('Espèces', 'especes');
  // The payment belongs to another session than the one opened above. Booked as cash now, its
  // 20.90 isn't part of what the open session expects, so the message asks for a deposit of that
  // amount.
  const paiements = [{ montant: 20.9, modePaiementId: 'Chambre', sessionCaisseId: 'yesterday' }];
  const id = sellVente({ numero: '01-0042', paiements });
  show();
  await read(/^Ticket 01-0042$/);
  tap('Actions');
  tap('Modifier le paiement');
  screen.getByText('Mode actuel : Chambre');
  fireEvent.click(screen.getByRole('radio', { name: /Espèces/ }));
  tap('Valider');
  await read(/a été mis à jour\.\s+.* n'attend pas cet argent\..* enregistrez un apport de 20\.90 CHF/);
  expect(readTicket(id)!.paiements[0]!.modePaiementId).toBe('Espèces');
});

// Each row lists the taps that lead to one action, and the last of them carries it out. `failure`
// is the word that the console message ends with, and `annule` the state in which the sale starts
// and has to stay.
test.each([
  { failure: 'reopen', annule: false, steps: ['Rouvrir le ticket', 'Rouvrir le ticket'] },
  {
    failure: 'cancel',
    annule: false,
    steps: ['Annuler le ticket', 'Ticket en double', "Confirmer l'annulation"],
  },
  { failure: 'reactivate', annule: true, steps: ['Réactiver le ticket', 'Réactiver le ticket'] },
])('who loses the right meanwhile is refused at the end: $failure', async ({ failure, annule, steps }) => {
  expectConsole(`Ticket 01-0042: ${failure}`);
  const id = sellVente({ numero: '01-0042', annule });
  show();
  await read(/^Ticket 01-0042$/);
  tap('Actions');
  // Held back until the right is gone: the dialogs open while it is still there, so the refusal
  // has to come from a check at the very end.
  const last = steps.pop()!;
  for (const step of steps) fireEvent.click(screen.getByText(step));
  const realm = RealmService.getRealm();
  act(() =>
    realm.write(() => {
      // The manager may now create sales and nothing else.
      realm.find('GroupeUtilisateur', 'manager')!.permissions = [realm.find('Permission', 'VENTE_CREER')!];
    }),
  );
  tap(last);
  await read(/Vous n'avez pas les permissions nécessaires/);
  // An unset `annule` counts as valid, hence the conversion before the comparison.
  expect(Boolean(readTicket(id)!.annule)).toBe(annule);
});
