/*
 * Runs `NexiOpiService` over real sockets against a pin pad from the fakes. Each test has its own
 * network, register and pad; it scripts the cardholder through `pad.guest`, can cut the pad off or
 * make it forget, and then looks at the requests, the charges and the journal. Timers are faked,
 * so a test has to move the clock itself: `pay` does it for one rest, `sooner` until some work is
 * over. The rule behind most of it: when an outcome wasn't heard, the terminal is asked, and the
 * card isn't charged again.
 */
import { once } from 'node:events';
import { type AddressInfo, connect, createServer } from 'node:net';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ownNetwork } from '../../fakes/ownNetwork';
import { type PinPad, startPinPad } from '../../fakes/pin_pad/startPinPad';
import { RealmService } from '../data/RealmService';
import { AuthService } from '../operators/AuthService';
import { UserService } from '../operators/UserService';
import { ModePaiementService } from '../payment_modes/ModePaiementService';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { until } from '../testing/until';
import { writeSettings } from '../testing/writeSettings';
import { NexiOpiService } from './NexiOpiService';
import { nexiPayments } from './opi/nexiPayments';
import { TpeLogService } from './TpeLogService';

/** The terminal wants this time between its answer and the next request. */
const REST = 5500;
/**
 * Enough faked time for the register to give up on a silent terminal and ask it what became of the
 * payment.
 */
const PATIENCE = 120_000;

let register: TestRegister;
let pad: PinPad;
let network: string;
const port1 = 4112;

beforeEach(async () => {
  // The start of an address. The register takes .1 and the pad .2; further down .3 is a stranger
  // and .4 a server that never ends its answer.
  network = ownNetwork();
  register = await freshRegister({ own: { network: `${network}.1` } });
  pad = await startPinPad({ host: `${network}.2`, registerPort: port1 });
  // Dates and sockets stay real. Only what is listed here stands still until a test moves it on.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
});
afterEach(async () => {
  // The service goes first, while its pad still exists. Real timers come back before the pad and
  // the register close, so that nothing there waits for a clock that no one moves.
  await NexiOpiService.dispose();
  vi.useRealTimers();
  await pad.close();
  await register.close();
});

/** The network keeps its own time, whatever the register's clock says. */

const journal = () => TpeLogService.getLogs().map(({ message }) => message);

async function ready(): Promise<void> {
  const { host: ipAddress, port } = pad.address;
  await NexiOpiService.initialize({ ipAddress, port, port1 });
  await NexiOpiService.connect();
  // The login takes request number 1, so the first payment after `ready` is number 2. It also
  // starts the rest that this payment has to wait for.
  await NexiOpiService.login();
}

/** A payment that may be sent at once. */
function pay(amountCents = 1250) {
  // The payment is started but not awaited before the clock moves: its wait for the rest would
  // otherwise never end.
  const paying = NexiOpiService.startPayment(amountCents);
  vi.advanceTimersByTime(REST);
  return paying.then((answer) => NexiOpiService.parseTransactionResult(answer));
}

test('a payment goes out once the terminal has rested, and comes back with its receipts', async () => {
  // The ampersand in the id is there for the XML, where the clerk has to appear as `u&amp;1`.
  const clerk = { id: 'u&1', nom: 'Rochat', prenom: 'Claire', login: 'claire', pin: '', actif: true };
  const realm = RealmService.getRealm();
  realm.write(() => realm.create('Utilisateur', { ...clerk, dateCreation: new Date() }));
  await AuthService.login(UserService.getUserById(clerk.id)!);
  const shown: (string | undefined)[] = [];
  const receipts: string[] = [];
  // Registered before the others, this listener shows that one that throws doesn't keep the next
  // ones from being told.
  NexiOpiService.addEventListener('terminalStatusChanged', () => {
    throw new Error('a screen that is gone');
  });
  NexiOpiService.addEventListener('terminalStatusChanged', ({ displayContent }) =>
    shown.push(displayContent),
  );
  NexiOpiService.addEventListener('receiptReceived', ({ ticketType }) => receipts.push(ticketType));
  await ready();
  expect(await NexiOpiService.isReady()).toBe(true);

  const paying = NexiOpiService.startPayment(1250);
  // One millisecond before the rest is over only the login has gone out; the next millisecond
  // sends the payment.
  await vi.advanceTimersByTimeAsync(REST - 1);
  expect(pad.requests).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(1);
  const result = NexiOpiService.parseTransactionResult(await paying);

  expect(pad.requests[0]).toContain('RequestID="1" RequestType="Login"');
  // The date isn't faked, so the timestamp is replaced before the comparison. The 1250 cents go
  // out as 12.50.
  expect(pad.requests[1]?.replace(/\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z/, 'TS')).toBe(
    '<?xml version="1.0" encoding="utf-8"?><CardServiceRequest WorkstationID="POS1" RequestID="2" RequestType="CardPayment" xmlns="http://www.nrf-arts.org/IXRetail/namespace"><POSdata LanguageCode="fr"><POSTimeStamp>TS</POSTimeStamp><ShiftNumber>0</ShiftNumber><ClerkID>u&amp;1</ClerkID><PrinterStatus>Available</PrinterStatus><E-JournalStatus>Available</E-JournalStatus><JournalPrinterStatus>Available</JournalPrinterStatus></POSdata><TotalAmount Currency="CHF">12.50</TotalAmount></CardServiceRequest>',
  );
  expect(result).toMatchObject({
    success: true,
    authorizedAmount: 1250,
    currency: 'CHF',
    transactionRef: pad.charges[0]?.reference,
    brandName: 'VISA',
    resultCode: 'Success',
    errorMessage: null,
  });
  expect(shown).toEqual(['Présentez la carte\nCHF 12.50']);
  expect(receipts).toEqual(['MerchantReceipt', 'CustomerReceipt']);
  expect(pad.answers.at(-1)).toContain('<Output OutDeviceTarget="Printer" OutResult="Success"></Output>');
  // The journal counts in whole seconds, so the rest of 5500 ms reads 6s.
  expect(journal()).toContain('Attente T4 OPI: 6s avant prochaine requête');
});

test('a refusal says why', async () => {
  await ready();
  pad.guest = () => ({ declined: 'CardDeclined' });
  expect(await pay()).toMatchObject({
    success: false,
    errorMessage: 'Carte refusée par la banque.',
    resultCode: 'CardDeclined',
  });
});

test('a payment whose answer was lost is found again, and never charged twice', async () => {
  await ready();
  // The card is charged but the register doesn't hear of it. The success can only come from asking
  // the terminal afterwards.
  pad.guest = () => 'answer lost';
  expect(await pay(1250)).toMatchObject({ success: true, authorizedAmount: 1250 });

  pad.guest = () => 'silence';
  const paying = pay(700);
  // The clock may move on only once the pad has charged the card. Earlier, the time would run out
  // on a payment that hadn't arrived.
  await until(() => pad.charges.length === 2);
  vi.advanceTimersByTime(PATIENCE);
  expect(await paying).toMatchObject({ success: true, authorizedAmount: 700 });
  expect(pad.charges).toHaveLength(2);
});

test.each(['answered', 'stored'])(
  'an older payment of the same number, %s before, is not taken for one that was lost',
  async (how) => {
    await ready();
    if (how === 'answered') {
      await pay();
    } else {
      // The register was started anew since; the terminal wasn't.
      pad.guest = () => 'answer lost';
      const lost = NexiOpiService.startPayment(1250);
      vi.advanceTimersByTime(REST);
      await until(() => pad.charges.length === 1);
      // Ends the payment without a result, so the service itself never learns its reference. The
      // receipt stored below is what makes that charge known.
      await NexiOpiService.disconnect();
      await expect(lost).rejects.toThrow();
      const [charge] = pad.charges;
      const realm = RealmService.getRealm();
      realm.write(() =>
        realm.create('RecuCB', {
          id: 'r',
          paymentSolutionReference: charge!.reference,
          dateCreation: new Date(),
        }),
      );
    }
    // After this the numbers start again at 1, and the next payment is number 2 like the older
    // one. The number alone therefore can't tell the two apart.
    await NexiOpiService.dispose();
    await ready();

    // This payment never takes place, so the last one the terminal knows is the older one of the
    // same number and amount. Taken for the new one, it would pass as a success without a charge.
    pad.guest = () => 'request lost';
    expect(await pay()).toMatchObject({ success: false, errorMessage: 'La transaction a échoué.' });
    expect(pad.requests.at(-2)).toContain('RequestID="2" RequestType="CardPayment"');
  },
);

/** While a device restarts, which takes its own time. */
let isClockHeld = false;

/** Lets the register's clock run until the work has ended, however long it waits. */
async function sooner<R>(work: Promise<R>): Promise<R> {
  let isOver = false;
  const end = () => {
    isOver = true;
  };
  // Either outcome ends the loop. Handling the rejection here also keeps it from counting as
  // unhandled before the caller gets it through `work`.
  work.then(end, end);
  // Each look moves the clock by 5 ms, unless it is held. `advanceTimersByTime` returns `vi`,
  // which is truthy, so `isOver` decides.
  await until(() => (isClockHeld || vi.advanceTimersByTime(5)) && isOver);
  return work;
}

/**
 * The sale is the name under which `recall` and `forget` find the payment later.
 */
const sell = async (sale: string, amountCents = 2100, type: 'purchase' | 'credit' = 'purchase') =>
  NexiOpiService.parseTransactionResult(
    await sooner(NexiOpiService.startPayment(amountCents, 'CHF', type, sale)),
  );

/** The card is charged, and the pad has left the network when it wants to say so. */
async function chargeUnheard(sale: string, type?: 'credit'): Promise<void> {
  // The pad leaves the network before the guest's decision arrives, so the charge is made while no
  // line is left to report it on.
  pad.guest = () => pad.leave().then(() => 'paid' as const);
  const selling = sell(sale, 2100, type);
  await expect(selling).rejects.toMatchObject({ resultCode: 'UNKNOWN_RESULT', answerLost: true });
  pad.guest = () => 'paid';
}

test.each([
  ['charged', 'débitée', undefined],
  ['given money back', 'créditée', 'credit'],
] as const)(
  'a card that was %s while the network was away is told of, also after a restart',
  async (_, told, type) => {
    await ready();
    await chargeUnheard('A', type);
    // Nothing can be asked while the pad is away, so this sale fails without a charge, as the list
    // of charges at the end confirms.
    await expect(sell('B', 500)).rejects.toMatchObject({ isSilent: true });
    const [open] = await nexiPayments.read();
    // The time of sending is overwritten with a fixed one, so that the message can be compared
    // word for word. Month 0 is January.
    await nexiPayments.note({ ...open!, sentAt: new Date(2026, 0, 31, 22, 5).getTime() });
    await pad.comeBack();
    // Whoever pays next must know, once, perhaps next morning.
    await expect(sell('B', 500)).rejects.toThrow(`${told} de 21.00 CHF (31/01/2026 22:05)`);
    // The warning stops one attempt only: the same sale tried again goes through.
    expect(await sell('B', 500)).toMatchObject({ success: true, authorizedAmount: 500 });
    await nexiPayments.forget('B');

    // Service and register both start anew. That `recall` still finds sale A shows that the open
    // payment was stored, and the charges show that asking cost the guest nothing.
    await NexiOpiService.dispose();
    await register.restart();
    await ready();
    expect(await NexiOpiService.recall('A')).toMatchObject({ answer: { totalAmount: '21.00' } });
    expect(pad.charges.map(({ amount }) => amount)).toEqual(['21.00', '5.00']);
  },
);

test('a cashier who cancels while the terminal is away doesn’t know of the card, and is told once it is back', async () => {
  await ready();
  pad.guest = () => pad.leave().then(() => 'paid' as const);
  const selling = NexiOpiService.startPayment(2100, 'CHF', 'purchase', 'A');
  vi.advanceTimersByTime(REST);
  // The cancel has to come after the register has failed to ask the terminal, when the card may
  // already be charged. Hence the cancel is reported together with `answerLost`.
  await until(() => journal().some((message) => message.startsWith('RepeatLastMessage a échoué')));
  const cancelling = NexiOpiService.cancel();
  await expect(selling).rejects.toMatchObject({ resultCode: 'API_CANCEL_ECR', answerLost: true });
  await cancelling;
  await pad.comeBack();
  expect(await sooner(NexiOpiService.recall('A'))).toMatchObject({ answer: { overallResult: 'Success' } });
  expect(pad.charges).toHaveLength(1);
});

test('a terminal that can’t say how a payment ended stops one further payment, and no more', async () => {
  await ready();
  await chargeUnheard('A');
  await pad.comeBack();
  pad.remembers = false;
  // Only a payment that was stopped has told the cashier.
  await sooner(NexiOpiService.getCardCircuits());
  // The listing of the cards before this gave no warning, so the first payment still gets it and
  // is stopped; the second is let through.
  await expect(sell('B')).rejects.toThrow(/paiement précédent de 21.00 CHF/);
  expect(await sell('B')).toMatchObject({ success: true });
});

test('of a sale that is to be paid otherwise, the terminal tells once its guest has decided; of one that it forgot, nothing', async () => {
  // `recall` is called after a `dispose` below and has to connect by itself, for which it needs
  // the stored settings.
  writeSettings({ tpe_model: 'nexi_opi', ...pad.settings() });
  await ready();
  let pay = () => {};
  pad.guest = () =>
    new Promise((resolve) => {
      pay = () => resolve('paid');
    });
  // The expectation is attached at once, because the payment is rejected during `dispose`, before
  // `selling` is awaited.
  const selling = expect(sell('A')).rejects.toMatchObject({ answerLost: true });
  await until(() => pad.requests.some((xml) => xml.includes('CardPayment')));
  await NexiOpiService.dispose();
  await selling;
  const recalling = sooner(NexiOpiService.recall('A'));
  // More than one question shows that the register goes on asking while the guest hasn't decided
  // yet.
  await until(() => pad.requests.filter((xml) => xml.includes('RepeatLastMessage')).length > 1);
  pay();
  expect(await recalling).toMatchObject({ amountCents: 2100, answer: { overallResult: 'Success' } });
  await nexiPayments.forget('A');

  await chargeUnheard('C');
  await pad.comeBack();
  pad.remembers = false;
  await expect(sell('D')).rejects.toThrow(/paiement précédent de 21.00 CHF/);
  await sell('D');
  // A payment that the terminal couldn't account for is still known by its sale and marked as
  // forgotten. A sale that was never started gives null.
  expect(await NexiOpiService.recall('C')).toMatchObject({ sale: 'C', isForgotten: true });
  expect(await NexiOpiService.recall('B')).toBeNull();
});

test('a cashier who gives up before the register has connected again stops the guest all the same', async () => {
  writeSettings({ tpe_model: 'nexi_opi', ...pad.settings() });
  const mode = { libelle: 'Carte', type: 'carte', tpeEnabled: true, tpeType: 'worldline_tim' };
  ModePaiementService.createModePaiement(mode);
  await ready();
  pad.guest = () => new Promise(() => {});
  const selling = expect(sell('A')).rejects.toMatchObject({ answerLost: true });
  await until(() => pad.requests.some((xml) => xml.includes('CardPayment')));
  await NexiOpiService.dispose();
  await selling;

  // Deliberately not awaited: `recall` and `cancel` have to arrive while the connection is still
  // being made.
  void NexiOpiService.autoConnect();
  const recalling = NexiOpiService.recall('A');
  await NexiOpiService.cancel();
  expect(await recalling).toMatchObject({ sale: 'A' });
  await until(() => pad.requests.some((xml) => xml.includes('AbortRequest')));
  // The abort settles the matter: no payment stays open, and the card was not charged.
  await sooner(vi.waitFor(async () => expect(await nexiPayments.read()).toEqual([])));
  expect(pad.charges).toEqual([]);
});

/** Lets something happen between the terminal's answer about its last payment and what the register makes of it. */
function whileAsked(happens: () => Promise<unknown>) {
  // Bound before the spy is set. Looked up inside the mock, the method would be the mock itself
  // and call itself without end.
  const repeat = NexiOpiService.repeatLastMessage.bind(NexiOpiService);
  return vi.spyOn(NexiOpiService, 'repeatLastMessage').mockImplementation(async () => {
    const answer = await repeat();
    await happens();
    return answer;
  });
}

test('a payment that the cashier has taken as made while the terminal was asked of it is not open again', async () => {
  await ready();
  await chargeUnheard('A');
  await pad.comeBack();
  // Sale A is settled by hand after the terminal has answered about it. Written back as open, it
  // would stop sale B with a warning.
  const asked = whileAsked(() => nexiPayments.forget('A'));
  expect(await sell('B')).toMatchObject({ success: true });
  // Proves that the terminal was asked at all; without that the test would pass without touching
  // the gap.
  expect(asked).toHaveBeenCalled();
  asked.mockRestore();
});

test.each(['the line breaks', 'the device restarts'])(
  'when %s while the card is read, the terminal is asked until the guest has paid',
  async (how) => {
    expectConsole('TpeLogService: Erreur écriture log');
    await ready();
    const shown: (string | undefined)[] = [];
    NexiOpiService.addEventListener('terminalStatusChanged', ({ displayContent }) =>
      shown.push(displayContent),
    );
    let pay = () => {};
    pad.guest = async () => {
      // A restart takes real time. If `sooner` went on moving the clock, the register's faked
      // waits would run out before the device was back.
      isClockHeld = true;
      if (how === 'the line breaks') pad.cutLines();
      else await register.restart();
      isClockHeld = false;
      return new Promise((resolve) => {
        pay = () => resolve('paid');
      });
    };
    const selling = sell('A');
    await until(() => pad.requests.filter((xml) => xml.includes('RepeatLastMessage')).length > 1);
    expect(shown.at(-1)).toBe('Connexion perdue. Le terminal est interrogé...');
    pay();
    expect(await selling).toMatchObject({ success: true, authorizedAmount: 2100 });
    expect(pad.charges).toHaveLength(1);
  },
);

test.each([
  ['in another currency', 'Currency="EUR"'],
  ['to another request', 'RequestID="99"'],
])('an answer %s says nothing of the payment: the terminal is asked', async (_, wrong) => {
  await ready();
  const [name] = wrong.split('=');
  // Replaces one attribute in what the pad answers, for example the currency with
  // `Currency="EUR"`, and leaves the rest as it was.
  pad.garble = (answer) => answer.replace(new RegExp(`${name}="[^"]*"`), wrong);
  expect(await sell('A')).toMatchObject({ success: true, currency: 'CHF' });
  expect(pad.requests.at(-1)).toContain('RepeatLastMessage');
  expect(pad.charges).toHaveLength(1);
});

test('a cancel ends a payment that waits to be sent, and it is never sent', async () => {
  await ready();
  // Taken before the cancel, since it is this signal that the cancel has to abort.
  const { nextCancel } = NexiOpiService;
  // The clock isn't moved here, so the payment is still waiting for the terminal's rest when the
  // cancel comes.
  const paying = NexiOpiService.startPayment(1250);
  const cancelling = NexiOpiService.cancel();
  await expect(paying).rejects.toThrow("Transaction annulée par l'utilisateur");
  expect(nextCancel.aborted).toBe(true);
  expect(await cancelling).toEqual({ success: true });
  await vi.advanceTimersByTimeAsync(PATIENCE);
  // The login was the first request. That the second is the abort shows that the payment didn't go
  // out, however much time has passed.
  await until(() => pad.requests.length === 2);
  expect(pad.requests[1]).toContain('RequestType="AbortRequest"');
});

test('while the guest pays nothing else may start, and a cancel ends the wait', async () => {
  await ready();
  let aborted: AbortSignal | undefined;
  pad.guest = (_payment, signal) => {
    // Kept so that the test can see when the pad stops its guest, who would otherwise never
    // decide.
    aborted = signal;
    return new Promise(() => {});
  };
  const paying = pay();
  await until(() => aborted);
  for (const start of ['repeatLastMessage', 'reprintLastReceipt', 'getCardCircuits'] as const) {
    await expect(NexiOpiService[start]()).rejects.toThrow('Une opération TPE est déjà en cours');
  }
  await expect(NexiOpiService.startPayment(1250)).rejects.toThrow('Une opération TPE est déjà en cours');
  const cancelling = NexiOpiService.cancel();
  await expect(paying).rejects.toMatchObject({
    message: "Transaction annulée par l'utilisateur",
    // The guest may have paid at this very moment.
    answerLost: true,
  });
  // The terminal hears of the cancel before the next payment.
  pad.guest = () => 'paid';
  // Started before the cancel is over, so this payment has to wait its turn behind it. The single
  // charge of 7.00 at the end shows that the cancelled 12.50 was not taken.
  const next = NexiOpiService.startPayment(700);
  await cancelling;
  await until(() => aborted?.aborted);
  // The terminal rests if its answer to the cancel came first.
  await until(() => vi.advanceTimersByTime(1) && pad.charges.length);
  await next;
  expect(pad.charges).toMatchObject([{ amount: '7.00' }]);
});

test('the terminal prints its last receipt again, names its cards and closes its day', async () => {
  await ready();
  await pay();
  const rested = <R>(asking: Promise<R>) => {
    // The request is an argument and so has already been made when the clock moves; this ends its
    // wait for the rest.
    vi.advanceTimersByTime(REST);
    return asking;
  };
  expect(await rested(NexiOpiService.reprintLastReceipt())).toMatchObject({
    success: true,
    receiptClient: 'CLIENT\nCHF 12.50\nMerci',
    receiptMerchant: expect.stringMatching(/^COMMERCANT\n/),
  });
  expect(await rested(NexiOpiService.getCardCircuits())).toMatchObject([
    { displayName: 'Visa' },
    { displayName: 'TWINT' },
  ]);
  expect(await rested(NexiOpiService.balance())).toMatchObject({
    reconciliationDetails: { circuits: [{ cardCircuit: 'VISA', numberOfPayments: 1, totalAmount: 12.5 }] },
  });
});

test('only the terminal is heard on the second channel', async () => {
  await ready();
  const shown: unknown[] = [];
  NexiOpiService.addEventListener('terminalStatusChanged', (status) => shown.push(status));

  // One who knocks without end must not fill the disk.
  for (let knocks = 0; knocks < 3; knocks++) {
    // Comes from .3, which is not the pad's address, and is closed. Three attempts leave a single
    // line in the journal.
    const stranger = connect({ host: `${network}.1`, port: port1, localAddress: `${network}.3` });
    await once(stranger, 'close');
  }
  expect(journal().filter((message) => message.startsWith('Connexion refusée'))).toEqual([
    `Connexion refusée: ${network}.3 n'est pas le PINpad`,
  ]);

  // This one has the pad's own address and isn't turned away for that. The register has to close
  // it because of what it sends.
  const endless = connect({ host: `${network}.1`, port: port1, localAddress: `${network}.2` });
  endless.on('error', () => {});
  endless.write(Buffer.from([0x7f, 0xff, 0xff, 0xff, 0x3c]));
  await once(endless, 'close');

  // After both the stranger and the endless message, the real pad is still heard.
  await pad.show('Bonjour');
  expect(shown).toMatchObject([{ displayContent: 'Bonjour' }]);
  expect(
    await pad.ask(
      '<DeviceRequest RequestID="9" RequestType="Input"><Input InDeviceTarget="CashierKeyboard"><Command>GetConfirmation</Command></Input></DeviceRequest>',
    ),
  ).toContain('RequestID="9" RequestType="Input" OverallResult="Success"');
});

test('an answer without an end is not waited for', async () => {
  const endless = createServer((socket) => {
    socket.on('error', () => {});
    // Port 0 lets the system choose a free one, which is read back below once the server listens.
    socket.write(Buffer.from([0x7f, 0xff, 0xff, 0xff, 0x3c]));
  }).listen(0, `${network}.4`);
  await once(endless, 'listening');
  const { port } = endless.address() as AddressInfo;
  await NexiOpiService.initialize({ ipAddress: `${network}.4`, port, port1 });
  await NexiOpiService.connect();
  // Connecting succeeds; the login is the first step that needs an answer, and it fails instead of
  // reading on.
  await expect(NexiOpiService.login()).rejects.toThrow('PINpad a fermé la connexion');
  endless.close();
});

test('the register connects by itself when a payment mode needs the terminal', async () => {
  writeSettings({ tpe_model: 'nexi_opi', ...pad.settings() });
  // Settings alone aren't enough: as long as no payment mode uses a terminal, nothing is tried and
  // nothing is logged.
  expect(await NexiOpiService.autoConnect()).toBe(false);
  expect(journal()).toEqual([]);

  ModePaiementService.createModePaiement({
    libelle: 'Carte',
    type: 'carte_bancaire',
    tpeEnabled: true,
    tpeType: 'worldline_tim',
  });
  const connecting = NexiOpiService.autoConnect(500, 2);
  // Joins the attempt that is under way and shares its result. With none under way the answer is
  // false, even though the terminal is connected, as the last line of this part shows.
  const waiting = NexiOpiService.waitForAutoConnect();
  vi.advanceTimersByTime(500);
  expect(await connecting).toBe(true);
  expect(await waiting).toBe(true);
  expect(NexiOpiService.isConnected).toBe(true);
  expect(await NexiOpiService.waitForAutoConnect()).toBe(false);

  // Switched off in the middle of it, the terminal stays off.
  await NexiOpiService.disconnect();
  const again = NexiOpiService.autoConnect(0, 3);
  await vi.advanceTimersByTimeAsync(0);
  await until(() => NexiOpiService.isConnected);
  // Disposed of as soon as the line stands. The ten seconds that follow would bring out a further
  // attempt if one were still planned.
  await NexiOpiService.dispose();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await again).toBe(false);
  expect(NexiOpiService.isConnected).toBe(false);
});

test('a terminal that is away is tried three times, ever more patiently', async () => {
  await ready();
  await pad.close();
  const reconnecting = expect(NexiOpiService.reconnect()).rejects.toThrow(
    /^Reconnexion échouée après 3 tentatives: .*ECONNREFUSED/,
  );
  for (const [attempt, wait] of [2000, 4000].entries()) {
    // The refusal comes over the real network, so the failure has to be in the journal before the
    // clock moves. Then attempt 2 follows after 2000 ms and attempt 3 after 4000 ms, and neither a
    // millisecond sooner.
    await until(() => journal().filter((message) => message.startsWith('Échec')).length === attempt + 1);
    await vi.advanceTimersByTimeAsync(wait - 1);
    expect(journal()).not.toContain(`Tentative ${attempt + 2}/3`);
    await vi.advanceTimersByTimeAsync(1);
    expect(journal()).toContain(`Tentative ${attempt + 2}/3`);
  }
  await reconnecting;
});
