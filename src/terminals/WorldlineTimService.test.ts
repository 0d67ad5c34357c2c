/*
 * Drives `WorldlineTimService` against a simulated terminal that records the calls it gets and can
 * be made to fail, stall or report itself busy. The tests follow the service through connecting,
 * reconnecting, paying and being switched off, and check both the calls and the journal. Time is
 * faked, so waits and retries happen only when a test moves the clock. The service is one shared
 * object, which is why it is disposed of after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { playWorldlineTerminal } from '../../fakes/worldline_terminal/playWorldlineTerminal';
import { RealmService } from '../data/RealmService';
import { platform, providePlatform } from '../platform/platform';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { writeSettings } from '../testing/writeSettings';
import { TpeLogService } from './TpeLogService';
import { WorldlineTimService } from './WorldlineTimService';

let register: TestRegister;
let terminal: ReturnType<typeof playWorldlineTerminal>;

beforeEach(async () => {
  register = await freshRegister();
  terminal = playWorldlineTerminal();
  platform.worldlineTim = terminal.sdk;
  // `Date` isn't in this list, so the journal's entries keep real times while delays stand still
  // until they are advanced.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
});
afterEach(async () => {
  // Done before the database closes, so that neither a connection nor a listener reaches into the
  // next test.
  await WorldlineTimService.dispose();
  vi.useRealTimers();
  await register.close();
});

const journal = () => TpeLogService.getLogs().map(({ message }) => message);
/**
 * Makes a hook for `terminal.before` that throws as soon as the simulated terminal runs it.
 */
const fail = (text: string) => () => {
  throw new Error(text);
};

/**
 * Takes the service through its states in the order they build on each other. The list of calls is
 * emptied at the end, so a test sees only what it causes itself.
 */
async function ready(): Promise<void> {
  await WorldlineTimService.initialize({});
  await WorldlineTimService.connect();
  await WorldlineTimService.login();
  await WorldlineTimService.activate();
  terminal.calls.length = 0;
}

test('the register connects by itself, once, with what it knows of itself', async () => {
  // No terminal has been set up yet, so there is nothing to connect to.
  expect(await WorldlineTimService.autoConnect()).toBe(false);
  // Each value tests a conversion seen in `terminal.config` below: `abc` is no port and gives
  // 7784, `1` counts as true but `TRUE` doesn't, and of `Caisse 12` only the 12 remains. The
  // printer's 48 characters become the print width.
  writeSettings({ tim_port: 'abc', tim_tip_allowed: '1', tim_dcc_allowed: 'TRUE', code_caisse: 'Caisse 12' });
  const realm = RealmService.getRealm();
  const now = new Date();
  const printer = { id: 'p', libelle: 'Caisse', modele: 'EPSON', typeConnexion: 'reseau', actif: true };
  const more = { largeurCaracteres: 48, dateCreation: now, dateModification: now };
  realm.write(() => realm.create('Imprimante', { ...printer, ...more }));
  // Only the first login fails; after that the mock does nothing and lets the login pass.
  terminal.before.login = vi.fn().mockImplementationOnce(fail('refusé'));

  const first = WorldlineTimService.autoConnect(5000, 3, 'app-bootstrap');
  // This call joins the connection already under way. Its own delay of 500 ms starts nothing:
  // after 5000 ms there has been one attempt, not two.
  const second = WorldlineTimService.autoConnect(500, 2, 'tpe-modal');
  await vi.advanceTimersByTimeAsync(5000);
  expect(terminal.calls).toEqual(['initialize', 'connect', 'login', 'dispose']);
  // The failed attempt was disposed of, and the next one starts from `initialize` 3 seconds later.
  // Both callers then get its outcome.
  await vi.advanceTimersByTimeAsync(3000);
  expect([await first, await second]).toEqual([true, true]);
  expect(terminal.calls.slice(4)).toEqual(['initialize', 'connect', 'login', 'activate']);
  expect(terminal.config).toEqual({
    connectionMode: 'broadcast',
    terminalId: '',
    integratorId: '5b7d09e2-81c4-4f3a-9d6e-27a0c4b1e358',
    ipAddress: '',
    port: 7784,
    posId: '12',
    printWidth: 48,
    tipAllowed: true,
    dccAllowed: false,
    commitTimeout: 20,
  });
  expect(journal()).toContain('[app-bootstrap] Nouvelle tentative dans 3s...');

  // A line that breaks by itself must clear the connected state without anybody calling
  // `disconnect`.
  terminal.emit('WorldlineTim_disconnected', { error: 'Wi-Fi' });
  expect(WorldlineTimService.isConnected).toBe(false);
  expect(TpeLogService.getLogs()[0]).toMatchObject({
    message: 'Déconnexion inattendue détectée',
    details: 'Wi-Fi',
  });
});

test('a terminal is only looked for where the operator allows it', async () => {
  const asked: string[] = [];
  // Answers with the names that were refused: here the first permission is granted and the rest
  // are not.
  const request = async (names: readonly string[]) => {
    asked.push(...names);
    return names.slice(1);
  };
  providePlatform({ ...platform, permissions: { apiLevel: 33, request } });
  await expect(WorldlineTimService.initialize({})).rejects.toThrow('Permissions Android manquantes');
  expect(asked).toHaveLength(2);
  expect(journal()).toContain('Permissions broadcast refusées: android.permission.NEARBY_WIFI_DEVICES');
  // With a fixed address the refused permission doesn't stand in the way. The single `initialize`
  // below also shows that the refused attempt never reached the SDK.
  await WorldlineTimService.initialize({ connectionMode: 'fixedIp', ipAddress: '10.0.0.5' });
  expect(terminal.calls).toEqual(['initialize']);
});

test('a terminal that refuses the register is asked three times', async () => {
  await ready();
  terminal.before.login = fail('refusé');
  // The expectation is attached before the clock moves; otherwise the rejection would come while
  // nobody handles it.
  const reconnecting = expect(WorldlineTimService.reconnect()).rejects.toThrow(
    'Reconnexion échouée après 3 tentatives: refusé',
  );
  // The pauses between the three attempts add up to 6000 ms: one millisecond earlier, only two
  // logins have been made.
  await vi.advanceTimersByTimeAsync(5999);
  expect(terminal.calls.filter((call) => call === 'login')).toHaveLength(2);
  await vi.advanceTimersByTimeAsync(1);
  await reconnecting;
  expect(terminal.calls.filter((call) => call === 'login')).toHaveLength(3);
});

test('a payment waits for an idle terminal, but not for long', async () => {
  await ready();
  terminal.status = 'Busy';
  const refused = expect(WorldlineTimService.startPayment(1250)).rejects.toThrow(
    'Terminal occupé (BUSY). Réessayez dans quelques secondes.',
  );
  // The status stays busy for the whole wait, so the payment is given up without a transaction
  // being sent.
  await vi.advanceTimersByTimeAsync(6600);
  await refused;

  const paying = WorldlineTimService.startPayment(1250);
  // A second payment is refused at once while the first still waits for the terminal, rather than
  // being queued behind it.
  await expect(WorldlineTimService.startPayment(1250)).rejects.toThrow('Le terminal est occupé');
  await vi.advanceTimersByTimeAsync(3000);
  // The status is read again within 300 ms, and `idle` counts in lower case too. One transaction
  // in the list proves that neither refused payment was sent.
  terminal.status = 'idle';
  await vi.advanceTimersByTimeAsync(300);
  await paying;
  expect(terminal.calls).toEqual(['startTransaction(purchase, 1250, CHF, 0, false, false, )']);

  // A credit doesn't replace the last approved purchase: the 1250 cents and their sequence number
  // are still there.
  await WorldlineTimService.startPayment(400, 'CHF', 'credit');
  expect(WorldlineTimService.getLastApprovedTransactionInfo()).toMatchObject({
    amountCents: 1250,
    transSeq: '57',
  });
});

test('an automatic connection that fails leaves a payment its connection until it is over', async () => {
  writeSettings({ tim_terminal_id: '1' });
  // The login hangs for a second and then fails, which leaves time to start a payment in between.
  terminal.before.login = vi.fn().mockImplementationOnce(async () => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    throw new Error('already logged in');
  });
  const connecting = WorldlineTimService.autoConnect(0, 1);
  await vi.advanceTimersByTimeAsync(0);
  let pay = () => {};
  // The guest pays only when `pay` is called. It does nothing until the terminal has asked the
  // guest, which sets the real function.
  terminal.guest = () => new Promise((resolve) => (pay = () => resolve('paid')));
  const paying = WorldlineTimService.startPayment(1250);
  await vi.advanceTimersByTimeAsync(1000);
  // The connection has failed by now, but its clean-up must wait: disposing here would cut off the
  // payment. It comes as the last call, once the guest has paid.
  expect(terminal.calls).not.toContain('dispose');
  pay();
  expect(await paying).toMatchObject({ result: 'SUCCESS' });
  expect(await connecting).toBe(false);
  expect(terminal.calls.at(-1)).toBe('dispose');
});

test('a terminal that is switched off while it is being connected stays off', async () => {
  writeSettings({ tim_terminal_id: '1' });
  let answerLate = () => {};
  // This connection stays open until `answerLate` is called, after the service has been disposed
  // of.
  terminal.before.connect = () => new Promise<void>((resolve) => (answerLate = resolve));
  const connecting = WorldlineTimService.autoConnect(0, 3);
  await vi.advanceTimersByTimeAsync(0);
  await WorldlineTimService.dispose();
  // `dispose` settles the automatic connection with false, without waiting for the terminal's
  // answer.
  expect(await connecting).toBe(false);
  answerLate();
  // Long enough for the remaining attempts to show themselves. Neither the late answer nor a retry
  // may log in or initialise again.
  await vi.advanceTimersByTimeAsync(20_000);
  expect(WorldlineTimService.isConnected).toBe(false);
  expect(terminal.calls).toEqual(['initialize', 'connect', 'dispose']);
});

// A known code decides the text. `EXCEPTION` leaves it to the message, of which only the last part
// is shown. `toString` is a name that plain objects inherit, so it must not pass for a known code.
// With neither, the general text is used.
test.each([
  ['DECLINED_WRONG_PIN', '', 'Code PIN incorrect.'],
  ['EXCEPTION', 'com.six.timapi.TimException: Erreur de connexion: Timeout', 'Timeout'],
  ['toString', 'texte', 'texte'],
  ['', '', 'Une erreur inconnue est survenue.'],
])('the cashier reads what code %j with message %j means', (code, message, text) => {
  expect(WorldlineTimService.translateError(code, message)).toBe(text);
});

test('what the terminal answers becomes a result', () => {
  // Fields are missing or of the wrong kind on purpose: no amount gives 0, a sequence number of 0
  // gives null, and the string `true` doesn't ask for a signature.
  const raw = { result: 'SUCCESS', currency: 'EUR', transSeq: 0, signatureRequired: 'true' as never };
  expect(WorldlineTimService.parseTransactionResult(raw)).toMatchObject({
    success: true,
    authorizedAmount: 0,
    currency: 'EUR',
    transSeq: null,
    signatureRequired: false,
  });
  // A foreign currency is kept in the result and doesn't make the payment fail; it only leaves a
  // note in the journal.
  expect(journal()).toContain('Devise du terminal (EUR) differente de la caisse (CHF)');
  const lost = { result: 'FAILURE', resultCode: 'HOST_TIMEOUT_OUTCOME_UNKNOWN' };
  // No answer at all and a host timeout with unknown outcome are treated alike: not a success, but
  // the card may have been charged.
  for (const unknown of [null, lost]) {
    expect(WorldlineTimService.parseTransactionResult(unknown)).toMatchObject({
      success: false,
      answerLost: true,
    });
  }
});
