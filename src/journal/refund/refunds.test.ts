/*
 * Cancels whole sales on a fresh register against fake terminals, and compares what the terminal
 * was asked and charged with what the ticket says afterwards. A test sells through `sell`, cancels
 * through `cancel` and reads the outcome with `stored`, mostly against `DONE` or `UNTOUCHED`. The
 * Worldline terminal is there from the start; tests for other terminals change the settings or pay
 * by another mode. Fakes that a test starts put their shutdown into `ends`, which runs before the
 * register closes.
 */
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ownNetwork } from '../../../fakes/ownNetwork';
import { startPaymentApps } from '../../../fakes/payment_apps/startPaymentApps';
import { startPinPad } from '../../../fakes/pin_pad/startPinPad';
import { type Fate, playWorldlineTerminal } from '../../../fakes/worldline_terminal/playWorldlineTerminal';
import {
  startYavinTerminal,
  type Fate as YavinFate,
  type YavinRequest,
} from '../../../fakes/yavin_terminal/startYavinTerminal';
import { generateUUID } from '../../data/generateUUID';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { platform } from '../../platform/platform';
import { NexiOpiService } from '../../terminals/NexiOpiService';
import { nexiPayments } from '../../terminals/opi/nexiPayments';
import { terminalUse } from '../../terminals/terminalUse';
import { WorldlineTimService } from '../../terminals/WorldlineTimService';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { writeSettings } from '../../testing/writeSettings';
import { readTicket } from '../../tickets/readTicket';
import type { PaiementData, RecuData } from '../../tickets/TicketData';
import { TicketService } from '../../tickets/TicketService';
import { cancelSale, cancelWithoutRefund } from '../actions/cancelSale';
import { followFoundRefunds } from './bookFoundRefunds';
import { openRefunds } from './openRefunds';

expectConsole('Remboursement TPE échoué');

let register: TestRegister;
let terminal: ReturnType<typeof playWorldlineTerminal>;
let card: string;
let network: string;
/**
 * What a test has to undo, run in the order in which it was added. `splice(0)` empties the list as
 * it hands it over, so nothing is undone again after the next test.
 */
const ends: (() => unknown)[] = [];

beforeEach(async () => {
  network = ownNetwork();
  register = await freshRegister({ own: { network: `${network}.1` } });
  terminal = playWorldlineTerminal();
  platform.worldlineTim = terminal.sdk;
  // Register '1' is also what `sell` writes on a ticket by default. `reversalOf` compares the two,
  // so without this match no sale here would get a reversal.
  writeSettings({ code_caisse: '1', tim_terminal_id: '4711' });
  await ModePaiementService.initializeTipModes();
  card = cardMode('worldline_tim');
  // The service is shared by all tests of this file, so what it keeps here would outlive the
  // register that it came from.
  TicketService._lastTicketDateCache = null;
});
afterEach(async () => {
  // Real timers come back first: under the faked ones of `openPinPad`, a shutdown that waits for a
  // timeout would never end.
  vi.useRealTimers();
  vi.restoreAllMocks();
  await WorldlineTimService.dispose();
  for (const end of ends.splice(0)) await end();
  await register.close();
});

const cardMode = (tpeType: string) =>
  ModePaiementService.createModePaiement({ libelle: 'Carte', type: 'carte', tpeEnabled: true, tpeType }).id;

/**
 * A payment as a test writes it down; `sell` adds the id and puts the one `recu` into the list
 * `recusCB`.
 */
type Paid = Omit<PaiementData, 'id' | 'recusCB'> & { readonly recu?: Partial<RecuData> };

/** 19.99 and a tip of 2.01 by card, unless other payments are given. */
function sell({ codecaisse = 1, paiements }: { codecaisse?: number; paiements?: readonly Paid[] } = {}) {
  // 1999 and 201 cents make the 2200 that most tests expect back. For a reversal, `sequenceOf`
  // takes '0123' from behind `TS:`, while `referenceOf` finds 'Y1'.
  const usual: Paid[] = [
    { montant: 19.99, recu: { terminalIdentifier: '98765|TS:0123', paymentSolutionReference: 'Y1' } },
    {
      montant: 2.01,
      typePaiement: 'pourboire',
      modePaiementId: ModePaiementService.getTipModeId('pourboire_tpe'),
    },
  ];
  // The card mode stands before the spread, so a payment that names its own mode, as the tip does,
  // keeps it.
  return TicketService.saveTicket({
    codecaisse,
    termine: 1,
    totalTTC: 19.99,
    paiements: (paiements ?? usual).map(({ recu, ...paiement }) => ({
      modePaiementId: card,
      ...paiement,
      id: generateUUID(),
      recusCB: recu ? [{ id: generateUUID(), ...recu }] : [],
    })),
  });
}

const cancel = (id: string) => cancelSale(id, { motif: 'Ticket en double', onStatus() {} });
/**
 * The same list also holds calls such as 'commit'; only these ask the terminal to move money.
 */
const sent = () => terminal.calls.filter((call) => call.startsWith('startTransaction'));
/** What the ticket says of the money that went back, and whether it still counts. */
function stored(id: string) {
  const { annule, paiements } = readTicket(id)!;
  const refunds = paiements.filter(({ typePaiement }) => typePaiement === 'retour');
  return { annule: annule === true, refunds: refunds.map(({ montant }) => montant) };
}
/**
 * 2200 cents stand on the ticket as a single payment of -22. A second entry in the list would mean
 * a refund that was written down twice.
 */
const DONE = { annule: true, refunds: [-22] };
const UNTOUCHED = { annule: false, refunds: [] };

test('a refused reversal is followed by a credit, which is confirmed, stored and told before the cancellation', async () => {
  const id = await sell();
  const told = vi.spyOn(MultiCaisseSyncService, 'sendEvent');
  terminal.guest = ({ type }) => (type === 'reversal' ? { declined: 'DECLINED_GENERIC' } : 'paid');
  terminal.answer = { transactionRef: '98770', sixTrxRefNum: '98770', transSeq: 58 };
  expect(await cancel(id)).toMatchObject({ success: true, type: 'credit', amountCents: 2200 });
  // The last argument names the payment that is taken back: the sequence from the receipt for the
  // reversal, nothing for the credit, which doesn't refer to an earlier payment.
  expect(sent()).toEqual([
    'startTransaction(reversal, 2200, CHF, 0, false, false, 0123)',
    'startTransaction(credit, 2200, CHF, 0, false, false, )',
  ]);
  // Two requests but one commit, as a declined reversal leaves nothing to confirm.
  expect(terminal.calls.filter((call) => call === 'commit')).toHaveLength(1);
  const ticket = readTicket(id)!;
  expect(ticket).toMatchObject({ annule: true, motifAnnulation: 'Ticket en double' });
  expect(ticket.paiements.at(-1)).toMatchObject({
    montant: -22,
    typePaiement: 'retour',
    modePaiementId: card,
    recusCB: [{ terminalIdentifier: '98770|TS:58', authorizedAmount: 2200, receiptClient: 'CLIENT' }],
  });
  // With the first two the other way round, other registers would hear of a cancelled sale before
  // they hear of its refund.
  expect(told.mock.calls.map(([type]) => type)).toEqual([
    'TICKET_UPDATED',
    'TICKET_CANCELLED',
    'TICKET_UPDATED',
  ]);

  // What went back stays with the ticket, and isn't given a second time.
  await TicketService.reactivateTicket(id);
  // `refundContext` now counts 2200 cents taken and 2200 given back, so 0 are left and the
  // terminal isn't asked.
  expect(await cancel(id)).toMatchObject({ success: true, skipped: true });
  expect(sent()).toHaveLength(2);
  expect(stored(id)).toEqual(DONE);
});

test('a sale that another register refunds at the same time gives its money back only there', async () => {
  const id = await sell();
  const { locks, settings } = MultiCaisseSyncService;
  // While this is off, `refundClaim.take` returns at once and claims nothing.
  settings.enabled = true;
  ends.push(() => {
    settings.enabled = false;
    locks.dropAllLocks();
  });
  const refund = cancel(id);
  // From here the claim is in its wait of 500 ms. The lock of the other register has to arrive
  // within that time to be noticed before the terminal is asked.
  await vi.waitFor(() => expect(locks.holdsTable(id)).toBe(true));
  const claim = { type: 'TABLE_LOCK', tableNumber: id, deviceId: 'B', deviceName: 'Caisse 2' };
  // Once this lock is applied, `holdsTable` no longer says yes for this register, and `take`
  // throws with the name of the other device.
  locks.applyLock({ ...claim, acquiredAt: Date.now() + 100 });
  const refused = { success: false, error: 'Caisse 2 rembourse déjà ce ticket.' };
  expect(await refund).toMatchObject(refused);
  // Now the lock is there from the beginning, so `take` refuses without a claim of its own and
  // without the wait.
  expect(await cancel(id)).toMatchObject(refused);
  expect(sent()).toEqual([]);

  locks.applyUnlock(claim);
  expect(await cancel(id)).toMatchObject({ success: true });
  expect(stored(id)).toEqual(DONE);
  // The claim is given back after the refund; otherwise the sale would stay locked for the other
  // registers.
  expect(locks.holdsTable(id)).toBe(false);
});

test('money that went back while the disk was full is written down later, and goes back once', async () => {
  expectConsole('TpeLogService: Erreur écriture log', 'Remboursement TPE non enregistré');
  const id = await sell();
  // The disk fills up only when the terminal is asked, so whatever was written before that moment
  // is kept. From then on each write throws until the function in `ends` puts the old one back.
  terminal.before.startTransaction = () => {
    const { write } = platform.database;
    platform.database.write = () => {
      throw new Error('ENOSPC');
    };
    ends.push(() => {
      platform.database.write = write;
    });
  };
  await expect(cancel(id)).rejects.toThrow('Le remboursement terminal est fait');
  // The second attempt has to fail in the same way instead of asking the terminal again, which the
  // single charge at the end confirms.
  await expect(cancel(id)).rejects.toThrow('Le remboursement terminal est fait');
  // Taken out of the list as it is called, so the disk is back now and `afterEach` doesn't do it
  // again.
  ends.pop()!();
  expect(stored(id)).toEqual(UNTOUCHED);
  await register.restart();
  expect(await cancel(id)).toMatchObject({ success: true, type: 'reversal' });
  expect(stored(id)).toEqual(DONE);
  expect(terminal.charges).toHaveLength(1);
});

// Each row names the request whose outcome stays open. The second comes back as declined, but with
// a code that leaves the outcome unknown, so no credit may follow it. In the third the reversal is
// plainly declined, and it is the credit after it that gets lost.
test.each<[string, (charge: { type: string }) => Fate]>([
  ['reversal', () => 'answer lost'],
  ['reversal', () => ({ declined: 'HOST_TIMEOUT_OUTCOME_UNKNOWN' })],
  ['credit', ({ type }) => (type === 'credit' ? 'answer lost' : { declined: 'DECLINED_GENERIC' })],
])('a %s of which nobody knows the outcome is the last, also after a power cut', async (type, guest) => {
  const id = await sell();
  terminal.guest = guest;
  expect(await cancel(id)).toMatchObject({ success: false, type, answerLost: true });
  // One request in the reversal rows and two in the credit row, where the declined reversal came
  // first. This number must not grow any more.
  const asked = sent().length;
  // The terminal would pay from now on, so only what the register remembers of the open refund can
  // hold back a second one.
  terminal.guest = () => 'paid';
  expect(await cancel(id)).toMatchObject({ success: false, answerLost: true });
  await register.restart();
  // The terminal is put in place again, so that the unchanged count below doesn't come from a
  // terminal that is simply absent.
  platform.worldlineTim = terminal.sdk;
  expect(await cancel(id)).toMatchObject({ success: false, answerLost: true });
  expect(sent()).toHaveLength(asked);
  expect(stored(id)).toEqual(UNTOUCHED);
});

test('a terminal that is busy, away or can’t confirm gives nothing back, and can be asked again', async () => {
  const id = await sell();
  let end = () => {};
  // This run lasts until `end` is called, and keeps the terminal in use for as long.
  const closing = terminalUse.run(() => new Promise<void>((resolve) => (end = resolve)));
  expect(await cancel(id)).toMatchObject({ success: false, error: 'Terminal occupé', answerLost: false });
  end();
  await closing;
  // Without a connection no transaction was started, so `answerLost` stays false and the sale can
  // be tried again.
  terminal.before.connect = () => Promise.reject(new Error('Wi-Fi'));
  expect(await cancel(id)).toMatchObject({
    success: false,
    error: 'Le terminal ne répond pas.',
    answerLost: false,
  });
  terminal.before.connect = undefined;
  terminal.guest = ({ type }) => (type === 'reversal' ? { declined: 'DECLINED_GENERIC' } : 'paid');
  // The credit is approved but can't be confirmed, and the terminal rolls it back. Thus it is
  // certain that no money went out, unlike with a lost answer.
  terminal.before.commit = () => Promise.reject(new Error('TRX_COMMIT_TIMEOUT'));
  expect(await cancel(id)).toMatchObject({ success: false, error: 'TRX_COMMIT_TIMEOUT', answerLost: false });
  expect(terminal.charges).toMatchObject([{ state: 'rolled back' }]);
  terminal.before.commit = undefined;
  expect(await cancel(id)).toMatchObject({ success: true });
  expect(stored(id)).toEqual(DONE);
});

test('a terminal that hangs can be switched off, and what it answers late still counts', async () => {
  // Settles the transaction that hangs; each request to the terminal puts in its own function.
  let decide = (_fate: Fate) => {};
  async function cancelAndSwitchOff(id: string): Promise<void> {
    const asked = new Promise<void>((resolve) => {
      terminal.guest = () => {
        resolve();
        return new Promise((answer) => {
          decide = answer;
        });
      };
    });
    const cancelling = cancel(id);
    // The terminal must have the request before it is taken away, or nothing would be in doubt.
    await asked;
    terminalUse.takeAway();
    expect(await cancelling).toMatchObject({ success: false, answerLost: true });
  }
  const id = await sell();
  await cancelAndSwitchOff(id);
  decide({ declined: 'DECLINED_GENERIC' });
  // Leaves time for the late answer to be worked through. A declined reversal is normally followed
  // by a credit, but here the attempt is over, so the count must stay at one.
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(sent()).toHaveLength(1);

  // Now it is known that nothing went back.
  await cancelAndSwitchOff(id);
  // The sale is cancelled while the refund is still open. When the terminal then says 'paid', the
  // -22 must still be written on the ticket that is already cancelled.
  await cancelWithoutRefund(id, 'Ticket en double');
  decide('paid');
  await vi.waitFor(() => expect(stored(id)).toEqual(DONE));
  expect(terminal.charges).toHaveLength(1);
});

test('two taps give money back once, and a sale that is gone or cancelled meanwhile gives none', async () => {
  const id = await sell();
  const answers = await Promise.allSettled([cancel(id), cancel(id)]);
  // Neither tap ends in an error, so it takes the count of charges to show that the money went
  // back once.
  expect(answers.map(({ status }) => status)).toEqual(['fulfilled', 'fulfilled']);
  expect(terminal.charges).toHaveLength(1);
  expect(stored(id)).toEqual(DONE);
  await expect(cancel(id)).rejects.toThrow('déjà été annulé');
  await expect(cancel('gone')).rejects.toThrow("n'existe plus");
  expect(terminal.charges).toHaveLength(1);
});

// Each sale comes to 2200 cents and fails one condition of `reversalOf` or `sequenceOf`, so there
// is no payment that a reversal could name with certainty.
test.each<[string, () => Promise<string>]>([
  ['another register took the card', () => sell({ codecaisse: 2 })],
  [
    'a later guest paid by card',
    async () => {
      const id = await sell();
      // Dated a second ahead, so that `isNewest` finds this payment however quickly the two sales
      // are stored.
      await sell({ paiements: [{ montant: 5, date: new Date(Date.now() + 1000) }] });
      return id;
    },
  ],
  [
    'two cards paid',
    () => sell({ paiements: [{ montant: 10, recu: { terminalIdentifier: 'TS:1' } }, { montant: 12 }] }),
  ],
  [
    'the last payment that the terminal knows is another guest’s',
    async () => {
      // The sale to be cancelled has no receipt, so `sequenceOf` turns to the last transaction
      // that the terminal approved. Its 2200 cents fit, but the receipt with `TS:57` already
      // belongs to the other ticket. The later date lets the payment pass `isNewest`, which would
      // otherwise end the search sooner.
      await WorldlineTimService.initialize({});
      await WorldlineTimService.startPayment(2200, 'CHF', 'purchase');
      await sell({ paiements: [{ montant: 22, recu: { terminalIdentifier: '1|TS:57' } }] });
      return sell({ paiements: [{ montant: 22, date: new Date(Date.now() + 1000) }] });
    },
  ],
])('when %s, only a credit is safe', async (_, prepare) => {
  const id = await prepare();
  // The last row makes a purchase of its own, which must not count among the requests of the
  // refund.
  terminal.calls.length = 0;
  expect(await cancel(id)).toMatchObject({ success: true, type: 'credit', amountCents: 2200 });
  expect(sent()).toHaveLength(1);
});

test('a Yavin terminal that didn’t answer is asked for the same refund, and gives the money back once', async () => {
  // Only the first request loses its answer; once the list is empty, the guest pays.
  const answers: YavinFate[] = ['answer lost'];
  const yavin = await startYavinTerminal({ guest: () => answers.shift() ?? 'paid' });
  ends.push(yavin.close);
  writeSettings({ tpe_model: 'yavin_local', yavin_local_host: yavin.host });
  const id = await sell();
  expect(await cancel(id)).toMatchObject({ success: false, type: 'reversal', answerLost: true });
  // With nobody at the address the next request is `neverSent`. In `refundAtYavin` it is
  // `wasAsked` that still keeps `answerLost` true.
  await yavin.close();
  // That it can't be reached now says nothing of the first time.
  expect(await cancel(id)).toMatchObject({ success: false, answerLost: true });
  // It starts at the same address, so the stored settings lead to it.
  const again = await startYavinTerminal({ host: yavin.host });
  ends.push(again.close);
  expect(await cancel(id)).toMatchObject({ success: true, type: 'reversal' });
  const [first, last] = [yavin.requests[0]!, again.requests[0]!].map(
    (body): YavinRequest => JSON.parse(body),
  );
  // The whole body is the same, with its key and reference: the refund of the first attempt is
  // sent again, not a new one from `yavinRefund`.
  expect(last).toEqual(first);
  expect(first).toMatchObject({ amount: 1999, giftAmount: 201, transactionType: 'reversal' });
  expect(stored(id)).toEqual(DONE);
});

test('a Yavin terminal that only repeats the old payment is asked for a credit', async () => {
  const yavin = await startYavinTerminal({
    // The terminal reports success but names a debit, the type of the old payment. Taken for a
    // reversal, this would cancel the sale without any money given back.
    guest: ({ transactionType }) =>
      transactionType === 'reversal' ? { says: '{"status":"ok","transactionType":"debit"}' } : 'paid',
  });
  ends.push(yavin.close);
  writeSettings({ tpe_model: 'yavin_local', yavin_local_host: yavin.host });
  const id = await sell();
  expect(await cancel(id)).toMatchObject({ success: true, type: 'credit' });
  expect(yavin.charges.at(-1)).toMatchObject({ amount: 1999, giftAmount: 201, transactionType: 'refund' });
  expect(stored(id)).toEqual(DONE);
});

/** Lets the register's clock run until the work has ended: a Nexi terminal rests between two requests. */
async function sooner<R>(work: Promise<R>): Promise<R> {
  let isOver = false;
  const end = () => {
    isOver = true;
  };
  // A failure ends the loop as well, and reaches the caller through the returned `work`.
  work.then(end, end);
  while (!isOver) {
    vi.advanceTimersByTime(10);
    // `setImmediate` isn't faked, so between two steps of 10 ms the real traffic with the fake
    // terminal gets its turn.
    await new Promise((resolve) => setImmediate(resolve));
  }
  return work;
}

async function openPinPad() {
  // Only these are faked. Dates stay real, and so does `setImmediate`, which `sooner` needs.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  const pad = await startPinPad({ host: `${network}.2` });
  ends.push(pad.close, () => NexiOpiService.dispose());
  writeSettings({ tpe_model: 'nexi_opi', ...pad.settings() });
  return pad;
}

test('a Nexi terminal gives a credit, with the receipts that it prints', async () => {
  const pad = await openPinPad();
  const id = await sell();
  expect(await sooner(cancel(id))).toMatchObject({
    success: true,
    type: 'credit',
    receiptClient: expect.stringMatching(/^CLIENT/),
  });
  // Base and tip go out as one amount, in whole units with two decimals.
  expect(pad.charges).toMatchObject([{ type: 'PaymentRefund', amount: '22.00' }]);
});

test.each(['the sale is cancelled again', 'the next guest pays'])(
  'a refund that was made while the network was away is found once %s, also after a power cut',
  async (next) => {
    const pad = await openPinPad();
    const id = await sell();
    // The pad leaves the network before the guest pays, so the refund is made but its answer can't
    // arrive.
    pad.guest = () => pad.leave().then(() => 'paid' as const);
    expect(await sooner(cancel(id))).toMatchObject({ success: false, answerLost: true });
    await NexiOpiService.dispose();
    await register.restart();
    // For the case in which nobody cancels again: what the next payment brings to light is then
    // written on the ticket without a call to `cancel`.
    ends.push(followFoundRefunds());
    pad.guest = () => 'paid';
    await pad.comeBack();
    // The next guest pays 5.00, and meanwhile the register learns what became of the open refund.
    // Only the refund is checked here, as the sale itself is cancelled further down.
    if (next === 'the next guest pays') {
      await sooner(NexiOpiService.makeReady(NexiOpiService.nextCancel));
      await sooner(NexiOpiService.startPayment(500, 'CHF', 'purchase', 'B'));
      await vi.waitFor(() => expect(stored(id).refunds).toEqual([-22]));
    }
    expect(await sooner(cancel(id))).toMatchObject({ success: true });
    expect(stored(id)).toEqual(DONE);
    // The payment of the next guest may be among the charges too, so only refunds are counted.
    expect(pad.charges.filter(({ type }) => type === 'PaymentRefund')).toHaveLength(1);
  },
);

test('a refund that never reached a Nexi terminal can be asked for again', async () => {
  const pad = await openPinPad();
  const id = await sell();
  // To the register this looks just like a refund that was made: the answer is missing either way.
  // Only the pad can tell, once it is back.
  pad.guest = () => pad.leave().then(() => 'request lost' as const);
  expect(await sooner(cancel(id))).toMatchObject({ success: false, answerLost: true });
  pad.guest = () => 'paid';
  await pad.comeBack();
  expect(await sooner(cancel(id))).toMatchObject({ success: true, type: 'credit' });
  expect(stored(id)).toEqual(DONE);
  expect(pad.charges).toHaveLength(1);
});

test('a refund counts as asked for only once a Nexi terminal can tell what became of it', async () => {
  const pad = await openPinPad();
  const id = await sell();
  // Kept before the spy replaces it, so that the payment still takes its real course.
  const { begin } = nexiPayments;
  const asked: unknown[] = [];
  vi.spyOn(nexiPayments, 'begin').mockImplementation(async (payment) => {
    // Should the register end here, nobody could ever say more of it.
    asked.push(await openRefunds.find(id));
    return begin(payment);
  });
  pad.guest = async () => {
    asked.push(await openRefunds.find(id));
    return 'paid' as const;
  };
  expect(await sooner(cancel(id))).toMatchObject({ success: true });
  // Nothing is on record before `begin`, and the refund is there by the time the pad has the
  // request, so it was noted in between.
  expect(asked).toEqual([null, expect.objectContaining({ amountCents: 2200 })]);
});

test('a card that was tapped on this device gets its money back there, unless another terminal took a part', async () => {
  const apps = await startPaymentApps();
  ends.push(apps.close);
  await writeFile(join(register.folder, 'settings.json'), JSON.stringify({ appsAddress: apps.address }));
  await register.restart();
  // The spaces around the reference are there for `referenceOf`, which trims them: the app is
  // asked with 'W1'.
  const tapped = { modePaiementId: cardMode('taponmobile'), recu: { paymentSolutionReference: ' W1 ' } };
  // The 12 are paid by the Worldline card mode, so no single terminal can give back the whole 22.
  const split = await sell({ paiements: [{ montant: 10, ...tapped }, { montant: 12 }] });
  expect((await cancel(split)).error).toMatch(/^Ce ticket combine plusieurs paiements TPE/);
  const id = await sell({ paiements: [{ montant: 22, ...tapped }] });
  expect(await cancel(id)).toMatchObject({ success: true, type: 'credit' });
  expect(apps.charges).toMatchObject([
    { isRefund: true, amount: 2200, request: { paymentSolutionReference: 'W1' } },
  ]);
  expect(stored(id)).toEqual(DONE);
});

test('a sale without card money is cancelled at once', async () => {
  const cash = ModePaiementService.createModePaiement({ libelle: 'Espèces', type: 'especes' }).id;
  // The second mode is one for terminals, but its type isn't in `TERMINALS`. `refundContext` thus
  // finds no card money, and 0 cents are to be given back.
  const id = await sell({
    paiements: [
      { montant: 20, modePaiementId: cash },
      { montant: 5, modePaiementId: cardMode('zazivedor') },
    ],
  });
  expect(await cancel(id)).toMatchObject({ skipped: true });
  expect(stored(id)).toEqual({ annule: true, refunds: [] });
  // Not even a connection is made when there is nothing to refund.
  expect(terminal.calls).toEqual([]);
});
