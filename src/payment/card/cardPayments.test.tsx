// @vitest-environment jsdom
import { writeFile } from 'node:fs/promises';
import { createServer, type Socket } from 'node:net';
import { join } from 'node:path';
import { act, cleanup, fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ownNetwork } from '../../../fakes/ownNetwork';
import { startPaymentApps } from '../../../fakes/payment_apps/startPaymentApps';
import { startPinPad } from '../../../fakes/pin_pad/startPinPad';
import { startNetworkPrinter } from '../../../fakes/printer/startNetworkPrinter';
import { type Fate, playWorldlineTerminal } from '../../../fakes/worldline_terminal/playWorldlineTerminal';
import { startYavinTerminal } from '../../../fakes/yavin_terminal/startYavinTerminal';
import { leaveWork } from '../../app/leaveWork';
import { cartOperation } from '../../cart/operation/cartOperation';
import { hasDoubtfulPayment } from '../../cart/paiements/hasUnstoredMoney';
import type { ModeChoisi } from '../../cart/paiements/PaymentEntry';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { saveCart } from '../../cart/start/saveCart';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { AuthService } from '../../operators/AuthService';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { platform } from '../../platform/platform';
import { wait } from '../../platform/time/wait';
import { NexiOpiService } from '../../terminals/NexiOpiService';
import { nexiPayments } from '../../terminals/opi/nexiPayments';
import { terminalUse } from '../../terminals/terminalUse';
import { WorldlineTimService } from '../../terminals/WorldlineTimService';
import { addArticle } from '../../testing/addArticle';
import { addPrinter } from '../../testing/addPrinter';
import { addWaitingOrder } from '../../testing/addWaitingOrder';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { forgetSale } from '../../testing/forgetSale';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { payCart } from '../../testing/payCart';
import { readPrint } from '../../testing/readPrint';
import { resizeWindow } from '../../testing/resizeWindow';
import { saveOrder } from '../../testing/saveOrder';
import { sellElsewhere } from '../../testing/sellElsewhere';
import { writeSettings } from '../../testing/writeSettings';
import { TicketService } from '../../tickets/TicketService';
import { SeparationNoteService } from '../SeparationNoteService';
import { TicketFinalizationService } from '../TicketFinalizationService';
import { TicketLoadingService } from '../TicketLoadingService';

expectConsole('TPE: paiement échoué', 'TIM: commit échoué');

let register: TestRegister;
let terminal: ReturnType<typeof playWorldlineTerminal>;
let network: string;
const ends: (() => unknown)[] = [];
/** What a Nexi terminal was asked for. */
const ASKED = { requestId: '2', requestType: 'CardPayment', workstationId: 'POS1', currency: 'CHF' };

beforeEach(async () => {
  network = ownNetwork();
  register = await freshRegister({ own: { network: `${network}.1` } });
  terminal = playWorldlineTerminal();
  // The played terminal takes the place of the Worldline SDK. Tests steer it by `guest`, which
  // decides what becomes of the card, by `answer`, which adds to what the terminal tells, and by
  // `before`, which can make a single call such as `commit` fail.
  platform.worldlineTim = terminal.sdk;
  // This cache is a static field and outlives a test. The date that one test below sets a day
  // ahead would otherwise stop the card payments of the tests after it.
  TicketService._lastTicketDateCache = null;
  writeSettings({ auto_print_ticket: 'false' });
  await ModePaiementService.initializeTipModes();
  resizeWindow(1280, 800);
});
afterEach(async () => {
  cleanup();
  forgetSale();
  vi.restoreAllMocks();
  await WorldlineTimService.dispose();
  // `splice(0)` empties the list as it hands it over, so that the next test doesn't end these
  // servers again. They end one after the other in the order in which they were added, and before
  // the register itself closes.
  for (const end of ends.splice(0)) await end();
  await register.close();
});

const cardMode = (tpeType: string) =>
  ModePaiementService.createModePaiement({ libelle: 'Carte', type: 'carte', tpeEnabled: true, tpeType });
const tap = (name: string) => fireEvent.click(findButton(name));
/**
 * Gives one list for each stored ticket: `[]` means that no ticket is stored, and `[[]]` that
 * there is one without a payment, such as an order on hold.
 */
const payments = () =>
  RealmService.getReadable()
    .all('Ticket')
    .toArray()
    .map(({ paiements }) => paiements.map(({ montant, typePaiement }) => [montant, typePaiement]));

/**
 * Opens the keypad by the button that shows the amount, then taps one key for each character: "95"
 * is 9 and 5. The amount is the whole that the guest gives; what exceeds the bill becomes the tip.
 */
function type(amount: string): void {
  fireEvent.click(screen.getByText(/^CHF/, { selector: 'button *' }));
  for (const key of amount) tap(key);
  tap('Confirmer');
}

test('a card with a tip, and a guest who must sign: the sale ends with the signature, and the log-out after it', async () => {
  const printer = await startNetworkPrinter();
  ends.push(printer.stop);
  addPrinter('caisse', printer, { isImprimanteCaisse: true });
  terminal.answer = { receipts: { client: 'CLIENT', merchant: 'Signature: ______' } };
  cardMode('worldline_tim');
  await payCart(87.35, { currentPendingTicketId: addWaitingOrder('5', 87.35) });
  tap('Encaissement');
  // 95 on a bill of 87.35 leaves a tip of 7.65. The terminal gets the two apart and in cents, 8735
  // and 765, and the sale books them as two payments.
  type('95');
  screen.getByText('Pourboire TPE');
  // The button is looked up once and clicked twice with nothing in between, as a double tap does.
  // `tap` would let React finish drawing after the first click. A second charge would show below,
  // since toMatchObject also compares the length of an array.
  const pay = findButton('Payer');
  pay.click();
  pay.click();

  await screen.findByText(/Merci de faire signer le client/);
  expect(terminal.charges).toMatchObject([{ amountCents: 8735, tipAmountCents: 765, state: 'committed' }]);
  expect(readPrint((await printer.ended(1))[0]!)).toMatch(/00-0001.*Signature: ______/s);
  // The card is charged by now, but the order on hold still has no payment: the sale is stored
  // only after the signature.
  expect(payments()).toEqual([[]]);

  await AuthService.login({ id: 'anne', nom: 'Anne' } as never);
  // Not awaited yet: the log-out waits for the sale, and the sale for the signature, so waiting
  // here would never reach the tap on OK. Escape in between must not count as a signature.
  const leaving = leaveWork();
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(AuthService.isLoggedIn()).toBe(true);
  tap('OK');
  await leaving;
  expect(payments()).toEqual([
    [
      [87.35, 'normal'],
      [7.65, 'pourboire'],
    ],
  ]);
  expect(AuthService.isLoggedIn()).toBe(false);
  expect(ticketStore.getSnapshot().hasItems).toBe(false);
});

test('a dialog that goes away while the receipt to sign is printed leaves the cart free, and the payment with it', async () => {
  const printer = await startNetworkPrinter();
  ends.push(printer.stop);
  addPrinter('caisse', printer, { isImprimanteCaisse: true });
  terminal.answer = { receipts: { client: 'CLIENT', merchant: 'Signature: ______' } };
  cardMode('worldline_tim');
  await payCart(20);
  tap('Encaissement');
  tap('Payer');
  await screen.findByText(/impression reçu commerçant/);
  // The dialog goes while `sign` still waits for the printer, before there is a promise that
  // `leave` could resolve. That is why `sign` looks at `#isGone` after printing; without it, it
  // would wait for a signature that nobody can confirm any more, and the cart would stay locked.
  cleanup();
  await vi.waitFor(() => expect(cartOperation.isRunning()).toBe(false));
  expect(paiementStore.getSnapshot().paiements).toMatchObject([{ montant: 20 }]);
});

// Each row says how the charge fails, then which title and message the operator reads. If only
// `commit` fails, the charge is rolled back and the next try can begin at once. If `rollback`
// fails as well, the card may have been charged, so the next try has to begin with a question to
// the cashier.
test.each<[Fate | 'off' | 'not confirmed' | 'not taken back' | 'cancelled', string, string]>([
  ['off', 'Erreur de communication', 'Le terminal ne répond pas.'],
  [{ declined: 'DECLINED_GENERIC' }, 'Paiement refusé', 'Paiement refusé par la banque.'],
  [{ declined: 'CARDHOLDER_TIMEOUT' }, 'Annulé par le client', "Le client n'a pas répondu à temps."],
  ['cancelled', 'Transaction annulée', "L'opérateur a annulé la transaction."],
  ['answer lost', 'Erreur de communication', 'Connection lost'],
  ['not confirmed', 'Erreur de sauvegarde', /annulé sur le terminal/.source],
  ['not taken back', 'Erreur de communication', /vérifiez sur le terminal/.source],
])('a card that isn’t charged: %j', async (fate, title, message) => {
  const noCable = () => Promise.reject(new Error('API_CONNECTION_LOST_TERMINAL'));
  if (fate === 'off') terminal.before.connect = () => Promise.reject(new Error('connect ECONNREFUSED'));
  else if (fate === 'not confirmed') terminal.before.commit = noCable;
  else if (fate === 'not taken back') terminal.before = { commit: noCable, rollback: noCable };
  else if (fate === 'cancelled')
    terminal.guest = (_, aborted) =>
      new Promise((decide) => {
        // This guest doesn't decide alone: the promise stays open until the cancel button raises
        // the abort signal, which then ends the reading as a decline.
        aborted.onabort = () => decide({ declined: 'API_CANCEL_ECR' });
      });
  else terminal.guest = () => fate;
  cardMode('worldline_tim');
  await payCart(20);
  tap('Encaissement');
  tap('Payer');
  if (fate === 'cancelled') {
    await screen.findByText('Présentez la carte');
    // `detail` is the browser's count of clicks in quick succession, 1 for a first click and 2 for
    // the second half of a double tap. After the click on "Fermer" with 2, the title is looked for
    // once more, which proves that the error is still on the screen.
    fireEvent.click(findButton('Annuler le paiement'), { detail: 1 });
    await screen.findByText(title);
    // The second half of a double tap closes nothing that nobody has read.
    fireEvent.click(findButton('Fermer'), { detail: 2 });
  }
  await screen.findByText(title);
  screen.getByText(new RegExp(message));
  expect(payments()).toEqual([]);
  if (fate === 'not confirmed') expect(terminal.charges).toMatchObject([{ state: 'rolled back' }]);

  // The next try begins where this one did.
  terminal.before = {};
  terminal.guest = () => 'paid';
  tap('Fermer');
  tap('Payer');
  if (fate === 'not taken back') {
    // The doubt outlives the closed error window. Only after "Non" is the button free again, and
    // the tap after that is the one that charges the card; the other rows get there with a single
    // tap.
    await screen.findByText(/La carte a-t-elle été débitée de 20.00 CHF/);
    tap('Non');
    await waitFor(() => expect(findButton('Payer').disabled).toBe(false));
    tap('Payer');
  }
  await screen.findByText('Paiement finalisé !');
  expect(payments()).toEqual([[[20, 'normal']]]);
});

/** Pays 10 francs by card, or more with a tip, and leaves the payment when the terminal's answer was lost. */
async function loseYavinAnswer(amount?: string) {
  const yavin = await startYavinTerminal({ guest: () => 'answer lost' });
  ends.push(yavin.close);
  // The mode remains of type `worldline_tim`; it is the setting `tpe_model` that sends its
  // payments to the Yavin terminal at this address.
  writeSettings({ tpe_model: 'yavin_local', yavin_local_host: yavin.host });
  cardMode('worldline_tim');
  await payCart(10);
  tap('Encaissement');
  if (amount) type(amount);
  tap('Payer');
  await screen.findByText('Erreur de communication');
  screen.getByText(/^Pas de réponse/);
  tap('Fermer');
  // Closes the payment dialog as well, so that a test can change the cart before it opens the
  // dialog again with "Encaissement". The lost payment stays in doubt meanwhile.
  fireEvent.keyDown(document.body, { key: 'Escape' });
  return yavin;
}

test('a Yavin terminal whose answer was lost is asked again, and charges the card once', async () => {
  const yavin = await loseYavinAnswer('12');
  // Another tip now changes nothing: the card has paid the first one.
  tap('Encaissement');
  type('15');
  tap('Payer');
  await screen.findByText('Paiement finalisé !');
  // One charge with 200 cents on top, from the 12 that were typed first on a bill of 10. The 15
  // typed later would have made it 500, or a second charge.
  expect(yavin.charges).toMatchObject([{ amount: 1000, giftAmount: 200 }]);
  expect(payments()).toEqual([
    [
      [10, 'normal'],
      [2, 'pourboire'],
    ],
  ]);
});

test('a sale that has grown since a Yavin terminal’s answer was lost has the rest to pay', async () => {
  const yavin = await loseYavinAnswer();
  ticketActions.addItem({ id: 'cafe', nom: 'Café', prix: 4 });
  yavin.guest = () => 'paid';
  tap('Encaissement');
  await screen.findByText(/Payez encore par carte/);
  // The sale now comes to 14. The first tap settles the old 10, which the terminal has charged
  // already, and leaves one payment and 4 to pay. The second tap is the one that charges a card
  // anew, with 400 cents.
  tap('Payer');
  await screen.findByText('1 Paiement');
  await waitFor(() => expect(findButton('Payer').disabled).toBe(false));
  tap('Payer');
  await screen.findByText('Paiement finalisé !');
  expect(yavin.charges).toMatchObject([{ amount: 1000 }, { amount: 400 }]);
});

test('the cashier says whether a sale that has become cheaper since a Yavin terminal’s answer was lost is paid', async () => {
  const yavin = await loseYavinAnswer();
  // The bill falls from 10 to 7, less than the card may have paid, so the same payment can't
  // simply be asked for again. The question names the old 10. After "Oui" that amount counts in
  // full, and the 3 too much are booked as "retour".
  ticketActions.setRemiseGlobale({ type: 'montant', valeur: 3, libelle: 'Geste' });
  tap('Encaissement');
  await screen.findByText(/La carte a-t-elle été débitée de 10.00 CHF/);
  tap('Oui');
  await screen.findByText('Paiement finalisé !');
  expect(yavin.charges).toMatchObject([{ amount: 1000 }]);
  expect(payments()).toEqual([
    [
      [10, 'normal'],
      [-3, 'retour'],
    ],
  ]);
});

/**
 * Gives the labels of the modes for the payments of all tickets together, where `payments` keeps
 * the tickets apart. A test that sells twice therefore finds both sales in one list.
 */
const modesPaid = () => {
  const realm = RealmService.getReadable();
  return realm
    .all('PaiementTicket')
    .toArray()
    .map(({ modePaiementId }) => realm.find('ModePaiement', modePaiementId ?? '')?.libelle);
};
const cashMode = () => ModePaiementService.createModePaiement({ libelle: 'Espèces', type: 'especes' });

test.each(['Oui', 'Non'])(
  'before cash is taken for a sale that a Yavin terminal has charged, the cashier looks, and may be wrong: %s',
  async (answer) => {
    const yavin = await loseYavinAnswer();
    cashMode();
    tap('Encaissement');
    tap('Espèces');
    tap('Payer');
    await screen.findByText(/La carte a-t-elle été débitée de 10.00 CHF/);
    tap(answer);
    // "Non" is wrong here, as the terminal did charge. When the cashier then turns to the card
    // after all, the terminal is asked for the same payment and charges nothing more. Both answers
    // thus end with one charge and a sale paid by "Carte".
    if (answer === 'Non') {
      tap('Carte');
      await waitFor(() => expect(findButton('Payer').disabled).toBe(false));
      tap('Payer');
    }
    await screen.findByText('Paiement finalisé !');
    expect(yavin.charges).toHaveLength(1);
    expect(modesPaid()).toEqual(['Carte']);
  },
);

test('whoever splits a bill first says whether a Yavin terminal has charged it', async () => {
  writeSettings({ tpe_model: 'yavin_local' });
  const modePaiement = cardMode('worldline_tim') as ModeChoisi;
  const onSeparer = vi.fn();
  const id = addWaitingOrder('5', 10);
  await payCart(10, { onSeparer, currentPendingTicketId: id });
  // Puts a doubtful payment straight into the store instead of losing an answer first. `askedAt`
  // names the model that was asked, the same as in the setting above. Splitting has to wait until
  // this doubt is settled, so `onSeparer` is called only after the answer.
  paiementActions.setAVerifier([{ id: 'k', montant: 10, modePaiement, askedAt: 'yavin_local' }]);
  tap('Encaissement');
  tap('Séparer la note');
  await screen.findByText(/La carte a-t-elle été débitée de 10.00 CHF/);
  expect(onSeparer).not.toHaveBeenCalled();
  tap('Non');
  await vi.waitFor(() => expect(onSeparer).toHaveBeenCalledOnce());
});

test('whoever leaves a part of a bill first says whether a card has paid it', async () => {
  writeSettings({ tpe_model: 'yavin_local' });
  const modePaiement = cardMode('worldline_tim') as ModeChoisi;
  const part = { items: [], total: 10, tax: 0, subtotal: 10, montantRemise: 0, remiseGlobale: null };
  await payCart(30, { separationContext: { ...part, isDue: () => true, encaisser: vi.fn() } });
  tap('Encaissement');
  // The doubt arises while the dialog is already open, so that it is closing which has to bring up
  // the question. `act` lets the dialog take in the change before "Fermer" is tapped.
  act(() => paiementActions.setAVerifier([{ id: 'k', montant: 10, modePaiement, askedAt: 'yavin_local' }]));
  tap('Fermer');
  await screen.findByText(/La carte a-t-elle été débitée de 10.00 CHF/);
  tap('Non');
  await waitFor(() => expect(screen.queryByRole('dialog', { name: 'Paiement' })).toBeNull());
  // The terminal would answer the next part with it.
  tap('Encaissement');
  expect(paiementStore.getSnapshot().aVerifier).toEqual([]);
});

test('a Yavin terminal that is off has charged no card: the guest pays in cash, and nobody is asked', async () => {
  // Nothing listens at this address, so the payment can't have reached a terminal. Such a failure
  // leaves no doubt behind, unlike a lost answer: the cash sale below goes through without a
  // question.
  writeSettings({ tpe_model: 'yavin_local', yavin_local_host: `${network}.9` });
  cardMode('worldline_tim');
  cashMode();
  await payCart(10);
  tap('Encaissement');
  tap('Carte');
  tap('Payer');
  await screen.findByText('Erreur de communication');
  tap('Fermer');
  tap('Espèces');
  tap('Payer');
  await screen.findByText('Paiement finalisé !');
  expect(modesPaid()).toEqual(['Espèces']);
});

/** A Nexi terminal that takes the cards. Its waits end when the test says so. */
async function startNexi() {
  // Only `performance` is faked. Real timers go on running, so sockets and waitFor work as usual,
  // while the waits that are measured by this clock end when a test moves it on, here by 6000 ms
  // at a time.
  vi.useFakeTimers({ toFake: ['performance'] });
  const pad = await startPinPad({ host: `${network}.2` });
  ends.push(
    pad.close,
    () => NexiOpiService.dispose(),
    () => vi.useRealTimers(),
  );
  writeSettings({ tpe_model: 'nexi_opi', ...pad.settings() });
  cardMode('worldline_tim');
  return pad;
}

/** The register goes down while the pad reads a card, and comes back once that has `fate`. */
async function restartWhileCardIsRead(
  pad: Awaited<ReturnType<typeof startNexi>>,
  fate: Fate | Promise<never>,
): Promise<void> {
  let decide = (_fate: typeof fate) => {};
  // `reading` resolves when the pad turns to the guest, and `decide` gets its real function at the
  // same moment. It must therefore be awaited before `decide` is called; the empty function set at
  // first would swallow the card's fate.
  const reading = new Promise<void>((resolve) => {
    pad.guest = () => {
      resolve();
      return new Promise((decided) => (decide = decided as typeof decide));
    };
  });
  // The cart has to be on disk before the register goes down, since the tests look for the same
  // sale after the restart.
  await saveCart();
  // It has rested by then.
  await NexiOpiService.makeReady(NexiOpiService.nextCancel);
  vi.advanceTimersByTime(6000);
  tap('Encaissement');
  tap('Payer');
  await reading;
  cleanup();
  // The connection has to be gone before the card meets its fate. The other way round, the
  // register would hear the answer, and nothing would be left to find out after the restart. A
  // fate that is itself an open promise keeps the pad reading.
  await NexiOpiService.dispose();
  decide(fate);
  await vi.waitFor(() => expect(cartOperation.isRunning()).toBe(false));
  forgetSale();
  await register.restart();
}

test.each(['nexi', 'yavin', 'worldline'])(
  'no card is charged on a full disk, and the cashier reads why: %s',
  async (model) => {
    expectConsole('ENOSPC');
    // Counts what was charged in the end, by the model under test. A Worldline charge that was
    // rolled back has cost the guest nothing and is left out.
    let charges = (): readonly unknown[] => terminal.charges.filter(({ state }) => state !== 'rolled back');
    if (model === 'nexi') {
      const pad = await startNexi();
      charges = () => pad.charges;
    } else cardMode('worldline_tim');
    if (model === 'yavin') {
      const yavin = await startYavinTerminal();
      ends.push(yavin.close);
      writeSettings({ tpe_model: 'yavin_local', yavin_local_host: yavin.host });
      charges = () => yavin.charges;
    }
    await payCart(20);
    // Writing fails only from here on, when the cart is already there. A payment that can't be
    // recorded must not be charged either: if the register went down then, nobody would know of
    // it.
    vi.spyOn(platform.keyValue, 'set').mockRejectedValue(new Error('ENOSPC: no space left on device, write'));
    tap('Encaissement');
    tap('Payer');
    await screen.findByText(/Le disque de cette machine est plein/);
    expect(charges()).toEqual([]);
  },
);

test.each<[Fate, string[]]>([
  ['paid', ['Carte']],
  [{ declined: 'Abort' }, ['Espèces']],
])('a card is %j while the register is down: cash is taken only if none paid', async (fate, modes) => {
  const pad = await startNexi();
  cashMode();
  await payCart(20);
  await restartWhileCardIsRead(pad, fate);

  await payCart(null);
  await waitFor(() => expect(ticketStore.getSnapshot().total).toBe(20));
  vi.advanceTimersByTime(6000);
  tap('Encaissement');
  tap('Espèces');
  tap('Payer');
  // Who has the guest's cash in hand reads that first.
  await screen.findByText(fate === 'paid' ? /Une carte a déjà payé 20.00/ : /Aucune carte n'a été débitée/);
  // If the card has paid, nothing is left to pay: the button just ends the sale, which is booked
  // under "Carte" although "Espèces" was chosen. If it hasn't, the button still takes the cash.
  const next = fate === 'paid' ? 'Finaliser' : 'Payer';
  await waitFor(() => expect(findButton(next).disabled).toBe(false));
  tap(next);
  await screen.findByText('Paiement finalisé !');
  expect(modesPaid()).toEqual(modes);
  // The record of the payment goes once the sale is stored, which may be a moment after the dialog
  // says so, hence the waiting. If it stayed, the terminal would be asked about it again.
  await vi.waitFor(async () => expect(await nexiPayments.read()).toEqual([]));
});

test.each([
  ['nexi_opi', null, /Une carte a déjà payé 20.00 CHF/],
  ['nexi_opi', '5', /Une carte a déjà payé 20.00 CHF/],
  ['yavin_local', null, /pour 20.00 CHF s'est perdue/],
  ['yavin_local', '5', /pour 20.00 CHF s'est perdue/],
  // The guests join others before anybody has asked.
  ['yavin_local', '6', /pour 20.00 CHF s'est perdue/],
])(
  'a card that was read before an update is still looked for: %s, order on hold at table %s',
  async (model, table, told) => {
    writeSettings({ tpe_model: model });
    cardMode('worldline_tim');
    addArticle('menu', 20);
    ticketActions.addItem({ id: 'menu', nom: 'menu', prix: 20 });
    // At a table the record belongs to a part of the order on hold, written as the order's id
    // followed by "/part"; without a table it bears the id of the cart itself.
    const sale = table ? `${await saveOrder('5', [])}/part` : ticketStore.getSnapshot().cartId!;
    await saveCart();
    const answer = { overallResult: 'Success', totalAmount: '20.00', currency: 'CHF' };
    // Neither record has the `cart` or `sentAt` that other tests below give theirs, so `sale`
    // alone must lead to the order. The Yavin one even keeps it inside a text, together with the
    // kind of payment and the cents.
    const former = {
      nexi_open_payment: [{ ...ASKED, amountCents: 2000, sale, answer }],
      yavin_open_payments: [{ payment: JSON.stringify([sale, 'PAYMENT', 2000]), idempotentUuid: 'key' }],
    };
    const list = model === 'nexi_opi' ? 'nexi_open_payment' : 'yavin_open_payments';
    await platform.keyValue.set(list, JSON.stringify(former[list]));
    forgetSale();
    await payCart(null);
    if (table) {
      // The cart that is open now is a new one and has nothing to do with that payment. The doubt
      // may show up only when the order at the table is loaded.
      expect(paiementStore.getSnapshot().aVerifier).toEqual([]);
      if (table !== '5') {
        ticketActions.addItem({ id: 'menu', nom: 'menu', prix: 20 });
        await saveOrder(table, []);
        // Table 6 has an order of its own, and the one from table 5 is merged into it. The card's
        // 20 must then be found at table 6, under an order that the record doesn't name.
        const tables = { sourceTableNumber: '5', destinationTableNumber: table };
        await TicketLoadingService.transferPendingTicketToTable({
          ...tables,
          mergeIfDestinationOccupied: true,
        });
      }
      await act(async () => void TicketLoadingService.loadPendingTicketForTable(table));
    }
    await waitFor(() => expect(paiementStore.getSnapshot().aVerifier).toMatchObject([{ montant: 20 }]));
    tap('Encaissement');
    await screen.findByText(told);
    // The list in the old form must end up empty, or the same card would be asked about again
    // later. A missing entry counts as empty.
    await vi.waitFor(async () => expect(JSON.parse((await platform.keyValue.get(list)) || '[]')).toEqual([]));
  },
);

test.each(['Oui', 'Non'])(
  'whether such a card has paid is asked once, if no terminal tells: %s',
  async (answer) => {
    writeSettings({ tpe_model: 'nexi_opi', nexi_ip_address: `${network}.9` });
    cardMode('worldline_tim');
    addArticle('menu', 20);
    ticketActions.addItem({ id: 'menu', nom: 'menu', prix: 20 });
    const sale = await saveOrder('5');
    await platform.keyValue.set('nexi_open_payment', JSON.stringify([{ ...ASKED, amountCents: 1000, sale }]));
    await payCart(null);
    // The same order is opened twice. The first time the question comes and is answered, and the
    // order goes back on hold with its payments. The second time neither question nor doubt may
    // return, and the payments must be as many as before: one after "Oui", none after "Non".
    for (const isAsked of [true, false]) {
      act(() => void TicketLoadingService.loadPendingTicketForTable('5'));
      // Real time, long enough for an unwanted question to show itself. Without this pause the
      // second round could pass merely because it looked too early.
      await act(() => wait(100));
      tap('Encaissement');
      if (isAsked) await screen.findByText(/débitée de 10.00 CHF/);
      if (isAsked) tap(answer);
      await act(() => wait(100));
      expect(hasDoubtfulPayment()).toBe(false);
      expect(paiementStore.getSnapshot().paiements).toHaveLength(answer === 'Oui' ? 1 : 0);
      fireEvent.keyDown(document.body, { key: 'Escape' });
      await act(async () => void (await saveOrder('5', paiementStore.getSnapshot().paiements)));
    }
  },
);

test.each([
  ['paid', 'Success'],
  ['not paid', 'Failure'],
])(
  'a card that has %s for a part of a bill, whatever the cashier said, says nothing of the rest once that part is sold',
  async (_, overallResult) => {
    writeSettings({ tpe_model: 'nexi_opi' });
    cardMode('worldline_tim');
    for (const id of ['menu', 'café']) {
      addArticle(id, 5);
      ticketActions.addItem({ id, nom: id, prix: 5 });
    }
    const cart = await saveOrder('5');
    const answer = { overallResult, totalAmount: '5.00', currency: 'CHF' };
    const part5 = { ...ASKED, amountCents: 500, isPart: true };
    await nexiPayments.begin({ ...part5, sale: 'k', cart, sentAt: Date.now(), answer });
    const part = SeparationNoteService.preparePart(
      cart,
      SeparationNoteService.getRemainder(cart).items.slice(0, 1),
    );
    // What the cashier says is the opposite of what the terminal told: a card that has paid isn't
    // among the payments of the part, and one that has failed is there, under the record's own id
    // "k".
    const paiements = overallResult === 'Success' ? [] : [{ id: 'k', montant: 5 }];
    await part.encaisser({ paiements, renduMonnaie: 0, note: null });
    forgetSale();
    await payCart(null);
    act(() => void TicketLoadingService.loadPendingTicketForTable('5'));
    await act(() => wait(50));
    // The rest costs 5, just as much as the part that was sold, so the amount can't tell the two
    // apart. The record has to be settled together with its part.
    expect(ticketStore.getSnapshot().total).toBe(5);
    expect(paiementStore.getSnapshot().aVerifier).toEqual([]);
  },
);

test('a card that has paid a bill unheard pays nothing for other guests, though a dish has moved to their table', async () => {
  writeSettings({ tpe_model: 'nexi_opi' });
  cardMode('worldline_tim');
  for (const id of ['vin', 'soupe', 'steak']) addArticle(id, 5);
  const order = (id: string) => ticketActions.addItem({ id, nom: id, prix: 5 });
  order('vin');
  await saveOrder('2');
  order('soupe');
  order('steak');
  // The first item, the soup, moves to table 2, which then owes 10 for wine and soup, while table
  // 1 keeps the steak for 5. The record made below names the order of table 1, and must not follow
  // the dish.
  const [selectedItem] = ticketStore.getSnapshot().items;
  const cart = await saveOrder('1');
  const tables = { sourceTableNumber: '1', destinationTableNumber: '2', mergeIfDestinationOccupied: true };
  await TicketLoadingService.transferPendingTicketItemToTable({ ...tables, selectedItem });
  const answer = { overallResult: 'Success', totalAmount: '5.00', currency: 'CHF' };
  await nexiPayments.begin({ ...ASKED, amountCents: 500, sale: 'k', cart, sentAt: Date.now(), answer });
  // The cashier had to guess, and has taken cash.
  TicketLoadingService.loadPendingTicketForTable('1');
  const paiements = [{ id: 'cash', montant: 5 }];
  await TicketFinalizationService.finalizeTicket({ ...ticketStore.getSnapshot(), paiements });
  forgetSale();
  await payCart(null);
  act(() => void TicketLoadingService.loadPendingTicketForTable('2'));
  await act(() => wait(50));
  expect(ticketStore.getSnapshot().total).toBe(10);
  expect(paiementStore.getSnapshot().aVerifier).toEqual([]);
});

test('a card payment that was cancelled in time keeps the cart no longer than the terminal needs to say so', async () => {
  const pad = await startNexi();
  await payCart(20);
  pad.guest = () => new Promise(() => {});
  tap('Encaissement');
  tap('Payer');
  // The clock is moved on inside the loop, because the terminal's wait may begin only after the
  // first look. Once the request for the payment is on its way, cancelling needs an answer from
  // the pad.
  await vi.waitFor(() => {
    vi.advanceTimersByTime(6000);
    expect(pad.requests.some((xml) => xml.includes('CardPayment'))).toBe(true);
  });
  tap('Annuler le paiement');
  await screen.findByText('Transaction annulée');
  tap('Fermer');
  // The operator already reads that the payment is cancelled, but the 20 stay in doubt until the
  // terminal itself confirms it. The cart is free of them once that has come, without a question
  // to the cashier.
  expect(paiementStore.getSnapshot().aVerifier).toMatchObject([{ montant: 20 }]);
  await vi.waitFor(
    () => {
      vi.advanceTimersByTime(6000);
      expect(paiementStore.getSnapshot().aVerifier).toEqual([]);
    },
    { timeout: 9000 },
  );
});

test('a terminal that is busy with something else was never asked for the payment', async () => {
  await startNexi();
  await payCart(20);
  tap('Encaissement');
  // Occupies the terminal with work that doesn't end by itself. The payment then fails before a
  // request goes out, so nothing is left to verify. `takeAway` has to come before `closing` is
  // awaited, which would otherwise stay open.
  const closing = terminalUse.run(() => new Promise(() => {})).catch(() => {});
  tap('Payer');
  await screen.findByText('Erreur de communication');
  expect(paiementStore.getSnapshot().aVerifier).toEqual([]);
  terminalUse.takeAway();
  await closing;
});

test('whoever has the guest’s cash in hand reads first that the card has paid after all', async () => {
  const pad = await startNexi();
  cashMode();
  await payCart(20);
  // The pad leaves the network first and charges the card afterwards, so the register can't hear
  // of it. The cancelling that follows looks successful although 20.00 were paid.
  pad.guest = () => pad.leave().then(() => 'paid' as const);
  tap('Encaissement');
  tap('Payer');
  await vi.waitFor(() => {
    vi.advanceTimersByTime(6000);
    expect(pad.charges).toHaveLength(1);
  });
  tap('Annuler le paiement');
  await screen.findByText('Transaction annulée');
  tap('Fermer');
  await pad.comeBack();
  vi.advanceTimersByTime(6000);
  tap('Espèces');
  tap('50');
  tap('Payer');
  await screen.findByText(/Une carte a déjà payé 20.00 CHF/);
  // The tap on "Payer" with 50 in cash has sold nothing: the terminal was asked first, and its
  // answer takes the place of the cash. The cashier ends the sale with a second, knowing tap.
  expect(payments()).toEqual([]);
  await waitFor(() => expect(findButton('Finaliser').disabled).toBe(false));
  tap('Finaliser');
  await screen.findByText('Paiement finalisé !');
  expect(modesPaid()).toEqual(['Carte']);
});

test.each([
  ['ends the payment there', 'Annuler le paiement'],
  ['says at once that it wasn’t made', 'Non'],
])('whoever doesn’t want to wait for a card that is still read after a restart %s', async (_, button) => {
  const pad = await startNexi();
  cashMode();
  await payCart(20);
  // This promise stays open, so the pad is still reading the same card when the register comes
  // back. The question and the notice that the terminal is being asked then stand in one window.
  await restartWhileCardIsRead(pad, new Promise<never>(() => {}));
  await payCart(null);
  await waitFor(() => expect(ticketStore.getSnapshot().total).toBe(20));
  tap('Encaissement');
  await screen.findByText(/Le terminal est interrogé/);
  screen.getByText(/La carte a-t-elle été débitée de 20.00 CHF/);
  await vi.waitFor(() => {
    vi.advanceTimersByTime(6000);
    expect(pad.requests.at(-1)).toContain('RepeatLastMessage');
  });
  tap(button);
  // "Non" frees the payment at once on the cashier's word. Ending it there needs the terminal's
  // own answer, so the clock must be moved on until that has come.
  if (button === 'Non') await waitFor(() => expect(findButton('Payer').disabled).toBe(false));
  else
    await vi.waitFor(
      () => {
        vi.advanceTimersByTime(6000);
        screen.getByText(/Aucune carte n'a été débitée/);
      },
      { timeout: 9000 },
    );
  expect(screen.queryByText(/La carte a-t-elle été débitée/)).toBeNull();
  tap('Espèces');
  await waitFor(() => expect(findButton('Payer').disabled).toBe(false));
  tap('Payer');
  await screen.findByText('Paiement finalisé !');
  // The guest can't pay there any more.
  await vi.waitFor(() => expect(pad.requests.some((xml) => xml.includes('AbortRequest'))).toBe(true));
});

test.each(['Oui', 'Non'])(
  'nobody waits for a terminal that is silent after a power cut, nor forgets a card that has paid there: %s',
  async (answer) => {
    const pad = await startNexi();
    cashMode();
    await payCart(20);
    await restartWhileCardIsRead(pad, 'paid');
    await pad.leave();
    const { host, port } = pad.address;
    const sockets: Socket[] = [];
    // Takes the pad's address, accepts connections and says nothing, as a terminal may that has
    // lost its power. The sockets are kept because `close` calls back only when all connections
    // have ended; they are destroyed before it is awaited.
    const silent = createServer((socket) => void sockets.push(socket.on('error', () => {})));
    silent.listen(port, host);

    await payCart(null);
    await waitFor(() => expect(ticketStore.getSnapshot().total).toBe(20));
    tap('Encaissement');
    await waitFor(() => expect(sockets).not.toEqual([]));
    tap('Annuler le paiement');
    // The question must come within two seconds after the tap, although the terminal doesn't
    // answer at all: whoever cancels must not be held up by its silence.
    await screen.findByText(/La carte a-t-elle été débitée de 20.00 CHF/, {}, { timeout: 2000 });
    tap(answer);
    if (answer === 'Non') {
      await waitFor(() => expect(findButton('Payer').disabled).toBe(false));
      tap('Espèces');
      tap('Payer');
    }
    await screen.findByText('Paiement finalisé !');
    for (const socket of sockets) socket.destroy();
    await new Promise((closed) => silent.close(closed));
    await pad.comeBack();
    pad.guest = () => 'paid';

    fireEvent.keyDown(document.body, { key: 'Escape' });
    cleanup();
    await NexiOpiService.makeReady(NexiOpiService.nextCancel);
    vi.advanceTimersByTime(6000);
    await payCart(30);
    tap('Encaissement');
    tap('Carte');
    tap('Payer');
    // After "Non" the first sale was paid in cash although the card had paid it too. When the
    // terminal is back, the cashier is told of these 20.00 before the next card is charged, and
    // the second try takes the 30. After "Oui" the 20 are already booked under "Carte", so there
    // is nothing to tell.
    if (answer === 'Non') {
      await screen.findByText(/Une carte a été débitée de 20.00 CHF/);
      vi.advanceTimersByTime(6000);
      tap('Fermer');
      tap('Payer');
    }
    await screen.findByText('Paiement finalisé !');
    expect(pad.charges.map(({ amount }) => amount)).toEqual(['20.00', '30.00']);
    expect(payments()).toEqual([[[20, 'normal']], [[30, 'normal']]]);
    expect(modesPaid()).toEqual([answer === 'Oui' ? 'Carte' : 'Espèces', 'Carte']);
  },
);

test.each<[Fate, RegExp, RegExp | null]>([
  ['paid', /Une carte a déjà payé 8.00 CHF/, /Une carte a déjà payé une partie/],
  [{ declined: 'Abort' }, /Aucune carte n'a été débitée/, null],
])(
  'a share’s card is %j while the register is down: the next payment dialog says so, and sells nothing',
  async (fate, told, refusal) => {
    const pad = await startNexi();
    cashMode();
    addArticle('menu', 20);
    ticketActions.addItem({ id: 'menu', nom: 'menu', prix: 20 });
    const id = await saveOrder('5', []);
    const part = { items: [], total: 8, tax: 0, subtotal: 8, montantRemise: 0, remiseGlobale: null };
    const separationContext = { ...part, isDue: () => true, encaisser: vi.fn() };
    await payCart(8, { separationContext, currentPendingTicketId: id });
    await restartWhileCardIsRead(pad, fate);

    await payCart(null, { currentPendingTicketId: id });
    act(() => void TicketLoadingService.loadPendingTicketForTable('5'));
    // Splitting is refused as long as nobody knows what became of the share's card: a part could
    // be sold that is already paid. Opening the payment dialog is what gets the terminal asked.
    await expect(SeparationNoteService.ensurePendingSource()).rejects.toThrow(
      /Ouvrez d'abord l'encaissement/,
    );
    vi.advanceTimersByTime(6000);
    tap('Encaissement');
    await screen.findByText(told);
    await vi.waitFor(() => expect(cartOperation.isRunning()).toBe(false));
    expect(TicketService.getTicketById(id)).toMatchObject({ termine: 0 });
    const splitting = SeparationNoteService.ensurePendingSource();
    // If the card paid, its 8 of 20 now count for the whole order, so it can't be split any more.
    // If it didn't, the same call simply succeeds.
    await (refusal ? expect(splitting).rejects.toThrow(refusal) : splitting);
  },
);

test.each([
  [25, 'CardPayment', /Une carte a déjà payé 20.00 CHF/, 'Payer'],
  [-20, 'PaymentRefund', /20.00 CHF de ce ticket ont déjà été remboursés sur une carte/, 'Finaliser'],
])('what a card paid or got back before counts first: %s', async (due, requestType, told, next) => {
  writeSettings({ tpe_model: 'nexi_opi' });
  const modePaiement = cardMode('worldline_tim') as ModeChoisi;
  await payCart(due);
  const sale = 'k';
  // The payment's id and the `sale` of the record must be the same for the terminal's answer to be
  // found. The store gives the direction by the sign, -20 for a refund, while the record holds
  // 2000 cents either way and tells it by `requestType`.
  paiementActions.setAVerifier([
    { id: sale, montant: Math.sign(due) * 20, modePaiement, askedAt: 'nexi_opi' },
  ]);
  const answer = { overallResult: 'Success', totalAmount: '20.00', currency: 'CHF' };
  await nexiPayments.begin({ ...ASKED, requestType, amountCents: 2000, sale, answer });
  tap('Encaissement');
  await screen.findByText(told);
  await waitFor(() => expect(findButton(next).disabled).toBe(false));
  expect(payments()).toEqual([]);
  // 20 of 25 leave 5 to pay, and a refund of 20 that was already made leaves 0. Nothing is sold
  // yet in either case; the cashier still has to go on.
  expect(paiementStore.getSnapshot().montantRestant).toBe(due < 0 ? 0 : 5);
});

async function openPaymentApps(tpeType = 'taponmobile') {
  const apps = await startPaymentApps();
  ends.push(apps.close);
  await writeFile(
    join(register.folder, 'settings.json'),
    JSON.stringify({ appsAddress: apps.address, yavinAppHost: 'pay' }),
  );
  // The restart lets the register take up the file that was just written, with the address at
  // which the played apps are reached.
  await register.restart();
  cardMode(tpeType);
  return apps;
}

test.each(['taponmobile', 'zazivedor'])(
  '%s: when the app says nothing, or the register ends meanwhile, the cashier says whether it was paid',
  async (tpeType) => {
    const apps = await openPaymentApps(tpeType);
    // This app breaks off after it has charged, as the 2000 among the charges at the end show, so
    // "Oui" is the right answer. The app further down doesn't get as far as a charge before the
    // register ends; there "Non" is right, and the 30 are charged once.
    apps.guest = () => 'crash';
    await payCart(20);
    tap('Encaissement');
    tap('Payer');
    await screen.findByText(/La carte a-t-elle été débitée de 20.00 CHF/);
    tap('Oui');
    await screen.findByText('Paiement finalisé !');
    expect(payments()).toEqual([[[20, 'normal']]]);
    fireEvent.keyDown(document.body, { key: 'Escape' });
    cleanup();

    const asked = new Promise<void>((resolve) => {
      apps.guest = () => {
        resolve();
        return new Promise(() => {});
      };
    });
    await payCart(30);
    tap('Encaissement');
    tap('Payer');
    await asked;
    cleanup();
    forgetSale();
    await register.restart();
    await vi.waitFor(() => expect(cartOperation.isRunning()).toBe(false));
    apps.guest = () => 'paid';
    await payCart(null);
    await waitFor(() => expect(ticketStore.getSnapshot().total).toBe(30));
    tap('Encaissement');
    await screen.findByText(/La carte a-t-elle été débitée de 30.00 CHF/);
    tap('Non');
    await waitFor(() => expect(findButton('Payer').disabled).toBe(false));
    tap('Payer');
    await screen.findByText('Paiement finalisé !');
    expect(apps.charges).toMatchObject([{ amount: 2000 }, { amount: 3000 }]);
  },
);

test.each([
  ['read', /Aucune carte n'a été débitée/],
  ['confirmed', /La carte a-t-elle été débitée de 20.00 CHF/],
])('a Worldline card that was just being %s when the register ended', async (step, told) => {
  cardMode('worldline_tim');
  const reached = new Promise<void>((resolve) => {
    const wait = () => {
      resolve();
      return new Promise<never>(() => {});
    };
    // A card that was merely read isn't committed, so nothing was charged, and the register can
    // say so itself. Once `commit` is under way its outcome is open, and the cashier has to be
    // asked.
    if (step === 'read') terminal.guest = wait;
    else terminal.before.commit = wait;
  });
  await payCart(20);
  tap('Encaissement');
  tap('Payer');
  await reached;
  cleanup();
  // The played terminal won't answer any more, so the payment is ended from outside. Until then
  // the cart operation would go on, and the sale could not be forgotten in the middle of it.
  terminalUse.takeAway();
  await vi.waitFor(() => expect(cartOperation.isRunning()).toBe(false));
  forgetSale();
  await payCart(null);
  tap('Encaissement');
  await screen.findByText(told);
  if (step === 'read') return;
  tap('Oui');
  await screen.findByText('Paiement finalisé !');
  // The transaction's reference must outlive the interruption: a payment that counts on the
  // cashier's word still gets its card receipt stored with it.
  expect(RealmService.getReadable().all('RecuCB').toArray()).toMatchObject([
    { paymentSolutionReference: 'T1' },
  ]);
});

test('a prepaid card pays what it holds, and the rest stays due', async () => {
  cardMode('worldline_tim');
  // The card holds 1.00 of the 21.00 asked for, which `amountTaken` counts as a part, so 20 stay
  // due. The 4 typed as a tip are not booked: the sale ends with the payments 1 and 20 and no
  // "pourboire".
  terminal.answer = { authorizedAmount: 100, tipAmount: 0 };
  await payCart(21);
  tap('Encaissement');
  type('25');
  tap('Payer');
  await screen.findByText('1 Paiement');
  await waitFor(() => expect(findButton('Payer').disabled).toBe(false));
  expect(payments()).toEqual([]);
  terminal.answer = {};
  tap('Payer');
  await screen.findByText('Paiement finalisé !');
  expect(payments()).toEqual([
    [
      [1, 'normal'],
      [20, 'normal'],
    ],
  ]);
});

test('no card is charged less than was typed, or on a wrong date', async () => {
  cardMode('worldline_tim');
  const onDateError = vi.fn();
  await payCart(32.4, { onDateError });
  tap('Encaissement');
  fireEvent.click(screen.getByText(/^CHF/, { selector: 'button *' }));
  // 20 is less than the 32.40 that remain. A card is asked for all of the rest, so the keypad
  // explains this and refuses to confirm the smaller amount.
  tap('2');
  tap('0');
  screen.getByText(/La carte paie tout le reste : 32.40 CHF/);
  expect(findButton('Confirmer').disabled).toBe(true);
  tap('Annuler');
  // A last ticket that is dated a day ahead means that the date can't be right. This has to be
  // noticed before the terminal is asked, for a charged card could then not be sold for; hence no
  // charge at all is expected.
  TicketService._lastTicketDateCache = new Date(Date.now() + 24 * 60 * 60 * 1000);
  tap('Payer');
  await waitFor(() => expect(onDateError).toHaveBeenCalledOnce());
  expect(terminal.charges).toEqual([]);
});

test('money that goes back to a card is called a refund', async () => {
  // The real function takes this one's place when the terminal turns to the guest. The test
  // therefore waits for "Présentez la carte" before it calls `pay`; an earlier call would do
  // nothing.
  let pay = (_fate: Fate) => {};
  terminal.guest = () => new Promise((decide) => (pay = decide));
  cardMode('worldline_tim');
  await payCart(-20);
  tap('Encaissement');
  tap('Rembourser');
  await screen.findByText('Remboursement en cours sur le terminal');
  await screen.findByText('Présentez la carte');
  findButton('Annuler le remboursement');
  pay({ declined: 'DECLINED_GENERIC' });
  await screen.findByText('Remboursement refusé');
});

test('a part whose dialog goes away while its card is read is paid by that card', async () => {
  let pay = (_fate: Fate) => {};
  terminal.guest = () => new Promise((decide) => (pay = decide));
  cardMode('worldline_tim');
  const encaisser = vi.fn();
  const part = { items: [], total: 10, tax: 0, subtotal: 10, montantRemise: 0, remiseGlobale: null };
  const separationContext = { ...part, isDue: () => true, encaisser };
  await payCart(30, { separationContext });
  tap('Encaissement');
  tap('Payer');
  await screen.findByText('Présentez la carte');
  cleanup();
  pay('paid');
  // The dialog is gone, but the payment goes on without it and leaves its money in the store,
  // where the next dialog finds it.
  await vi.waitFor(() => expect(paiementStore.getSnapshot().paiements).toMatchObject([{ montant: 10 }]));
  // The same part is opened again and is already paid in full, so the sale ends by itself, without
  // a tap on "Payer". `encaisser` gets the 10 once, and the terminal has charged once.
  await payCart(null, { separationContext });
  tap('Encaissement');
  await screen.findByText('Paiement finalisé !');
  expect(encaisser).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ paiements: [expect.objectContaining({ montant: 10 })] }),
  );
  expect(terminal.charges).toHaveLength(1);
});

test('a card that was under way when its order was sold elsewhere makes no second sale: its money waits on the table', async () => {
  let pay = (_fate: Fate) => {};
  terminal.guest = () => new Promise((decide) => (pay = decide));
  cardMode('worldline_tim');
  forgetSale();
  ticketActions.addItem(addArticle('menu', 30));
  const id = await saveOrder('8');
  TicketLoadingService.loadPendingTicketForTable('8');
  await payCart(null, { currentPendingTicketId: id });
  tap('Encaissement');
  tap('Payer');
  await screen.findByText('Présentez la carte');
  // The order is sold while the terminal waits for the card. The charge can't be taken back any
  // more when it succeeds, so the money has to be kept somewhere other than in a second sale.
  act(() => sellElsewhere(id));
  pay('paid');
  await screen.findByText(/^30.00 CHF restent à rendre : ouvrez la table 8/);
  // One ticket has no payment and the other has the card's 30; `sort` puts the empty list first,
  // whatever order they are stored in. The order now on hold at table 8 has a total of 0, so the
  // 30 can be given back from there.
  expect(payments().sort()).toEqual([[], [[30, 'normal']]]);
  expect(TicketLoadingService.findPendingTicketForTable('8')).toMatchObject({ totalTTC: 0 });
  expect(ticketStore.getSnapshot()).toMatchObject({ hasItems: false, tableNumber: null });
});

test('a Nexi terminal that names no transactions gives no false alarm at the next sale', async () => {
  const pad = await startNexi();
  // Without references the register can't recognise a payment by its transaction. Each round
  // therefore waits until the record is gone before it restarts; the second sale would stop at a
  // warning if the first 20.00 were taken for a payment that nobody knows of.
  pad.namesReferences = false;
  for (const total of [20, 30]) {
    await NexiOpiService.makeReady(NexiOpiService.nextCancel);
    // It has rested by then.
    vi.advanceTimersByTime(6000);
    await payCart(total);
    tap('Encaissement');
    tap('Payer');
    await screen.findByText('Paiement finalisé !');
    await vi.waitFor(async () => expect(await nexiPayments.read()).toEqual([]));
    cleanup();
    await NexiOpiService.dispose();
    await register.restart();
  }
  expect(pad.charges.map(({ amount }) => amount)).toEqual(['20.00', '30.00']);
});

test('a card that was charged is stored with its sale, in whatever kind of values the app tells of it', async () => {
  const apps = await openPaymentApps();
  // Several values have another type than the one stored: 98765 must become text, "2000" a number,
  // and "none", which is no number, null. Realm throws on a value of the wrong type, and the sale
  // of a card that is already charged would be lost with that write.
  const told = {
    result: 'WPI_RESULT_SUCCESS',
    ...{ actionCode: 0, terminalIdentifier: 98765, paymentSolutionReference: 77, brandName: { id: 'VISA' } },
    ...{ authorizedAmount: '2000', tipAmount: 'none', receipt: { formatted: { client: ['MERCI'] } } },
  };
  apps.guest = () => ({ extras: { WPI_RESPONSE: JSON.stringify(told) } });
  await payCart(20);
  tap('Encaissement');
  tap('Payer');
  await screen.findByText('Paiement finalisé !');
  expect(RealmService.getReadable().all('RecuCB').toArray()).toMatchObject([
    { terminalIdentifier: '98765', paymentSolutionReference: '77', authorizedAmount: 2000, tipAmount: null },
  ]);
});

test('money goes back to a card that is tapped on this device, up to 50 and only where that is allowed', async () => {
  const apps = await openPaymentApps();
  await payCart(-50);
  tap('Encaissement');
  // Without the setting both buttons are barred, even though the amount is within the limit. It is
  // written while the dialog is closed, and applies when that opens again; 50 itself still passes.
  expect(findButton('Carte').disabled).toBe(true);
  expect(findButton('Rembourser').disabled).toBe(true);
  fireEvent.keyDown(document.body, { key: 'Escape' });
  writeSettings({ refund_libre_taponmobile_enabled: 'true' });
  tap('Encaissement');
  tap('Rembourser');
  await screen.findByText('Remboursement finalisé !');
  await waitFor(() => expect(apps.charges).toMatchObject([{ isRefund: true, amount: 5000 }]));
  expect(payments()).toEqual([[[-50, 'retour']]]);
});
