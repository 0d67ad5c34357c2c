/*
 * Runs the terminal's daily closing from end to end against played terminals and a network
 * printer, and checks what comes of it: the result, the stored ClotureTpe record and the printed
 * ticket. The tests share the register, terminal and printer, which beforeEach makes anew and sets
 * up for Worldline; the Nexi test rewrites the settings to reach a pin pad instead. Several tests
 * leave a closing running on purpose, to see what else may use the terminal meanwhile.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ownNetwork } from '../../../fakes/ownNetwork';
import { startPinPad } from '../../../fakes/pin_pad/startPinPad';
import { startNetworkPrinter } from '../../../fakes/printer/startNetworkPrinter';
import { playWorldlineTerminal } from '../../../fakes/worldline_terminal/playWorldlineTerminal';
import { RealmService } from '../../data/RealmService';
import { AuthService } from '../../operators/AuthService';
import { UserService } from '../../operators/UserService';
import { platform } from '../../platform/platform';
import { addPrinter } from '../../testing/addPrinter';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { readPrint } from '../../testing/readPrint';
import { writeSettings } from '../../testing/writeSettings';
import { NexiOpiService } from '../NexiOpiService';
import { switchOffTerminal } from '../switchOffTerminal';
import { terminalUse } from '../terminalUse';
import { WorldlineTimService } from '../WorldlineTimService';
import { TpeBalanceService } from './TpeBalanceService';

let register: TestRegister;
let terminal: ReturnType<typeof playWorldlineTerminal>;
let printer: Awaited<ReturnType<typeof startNetworkPrinter>>;

const network = ownNetwork();

beforeEach(async () => {
  register = await freshRegister({ own: { network: `${network}.1` } });
  terminal = playWorldlineTerminal();
  platform.worldlineTim = terminal.sdk;
  printer = await startNetworkPrinter();
  addPrinter('caisse', printer);
  writeSettings({ tim_terminal_id: '12345678', nom_entreprise: 'Café du Pont' });
});
afterEach(async () => {
  // The Nexi test fakes setTimeout, so the real one must be back before the awaits below, which
  // could otherwise wait on a timer that nobody advances.
  vi.useRealTimers();
  vi.restoreAllMocks();
  await WorldlineTimService.dispose();
  await NexiOpiService.dispose();
  await printer.stop();
  await register.close();
});

const stored = () => RealmService.getReadable().all('ClotureTpe').toArray();
const run = (model?: string) => TpeBalanceService.runBalanceAndPersistAndPrint(model);
const rule = (sign: string) => sign.repeat(48);

test('a Worldline terminal closes its day, is left, and its ticket is stored and printed', async () => {
  await AuthService.login(UserService.createUser({ nom: 'Anne', prenom: 'A.', groupeId: 'manager' }));
  // Not awaited, so that it holds the terminal during the next two lines: a payment is thrown out,
  // and a second closing is refused before it can store anything.
  const closing = run();
  await expect(terminalUse.run(async () => 'paid')).rejects.toThrow('Terminal occupé');
  expect(await run()).toMatchObject({ success: false, clotureData: null, error: 'Terminal occupé' });
  const result = await closing;
  expect(result).toMatchObject({ success: true, printed: true, printError: null, storeError: null });
  // With no connection yet, the closing goes through all four steps to activate, must deactivate
  // before the balance, and then leaves the terminal in three steps.
  expect(terminal.calls).toEqual([
    ...['initialize', 'connect', 'login', 'activate'],
    ...['deactivate', 'balance', 'logout', 'disconnect', 'dispose'],
  ]);
  expect(stored()).toMatchObject([
    { id: expect.stringMatching(/^cloture_tpe_\d+$/), tpeModel: 'worldline_tim', utilisateur: 'Anne' },
  ]);

  // The date is fixed so that its printed form can be compared. This is the second print job,
  // since the closing has already printed its own.
  const cloture = { ...result.clotureData!, dateCreation: new Date(2025, 11, 17, 14, 5) };
  expect(await TpeBalanceService.printClotureTicket(cloture)).toBe(true);
  // Lines are 48 characters wide: "CLOTURE TPE" has 11, which leaves 37, so 18 spaces go before
  // it. Accents are folded on the way, and without a client receipt its title is left out too.
  expect(readPrint((await printer.ended(2))[1]!).split('\n')).toEqual([
    '<reset>',
    `<<b><tall>${' '.repeat(18)}CLOTURE TPE<1></b>`,
    `<${' '.repeat(18)}Cafe du Pont`,
    rule('='),
    'Date : 17.12.2025 14:05',
    'Caissier : Anne',
    'Statut : Succes',
    rule('-'),
    `<<b>${' '.repeat(15)}TICKET COMMERCANT</b>`,
    'CLOTURE',
    rule('-'),
    ...['', '', rule('='), '', '', '<cut>'],
  ]);
});

test('what others have written reaches the printer as text, never as an order', async () => {
  const order = '\x1bp\x00\x19\xfa';
  const cloture = { id: 'c', dateCreation: new Date(), tpeModel: 'nexi_opi', success: false };
  const texts = { utilisateur: order, error: order, receiptClient: `VISA\n${order}`, receiptMerchant: order };
  expect(await TpeBalanceService.printClotureTicket({ ...cloture, ...texts })).toBe(true);
  const printed = readPrint((await printer.ended(1))[0]!);
  // The three control characters of the order are taken out and "ú" (\xfa) is folded to "u", so
  // only "pu" remains. The line break after VISA is kept.
  expect(printed).toContain('VISA\npu\n');
  expect(printed).not.toContain('\x1b');
});

test('a Nexi terminal tells what it took by brand, and stays connected', async () => {
  // setImmediate stays real, because the loop below needs it to let the network traffic with the
  // pad and the printer through.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  const pad = await startPinPad({ host: `${network}.2` });
  writeSettings({
    tpe_model: 'nexi_opi',
    ...pad.settings(),
  });
  // Set in finally, so that a closing that rejects ends the loop as well.
  let isOver = false;
  const closing = run().finally(() => {
    isOver = true;
  });
  // Each round moves the faked clock by 5 ms and then gives the event loop a real turn, so timers
  // and sockets advance together.
  while (!isOver) {
    vi.advanceTimersByTime(5);
    await new Promise((resolve) => setImmediate(resolve));
  }
  expect(await closing).toMatchObject({
    success: true,
    clotureData: { receiptClient: 'Shift : 1\nStatut : Closed\n\nVISA : 0 x  0.00 CHF' },
  });
  expect(readPrint((await printer.ended(1))[0]!)).toContain('DETAIL PAR MARQUE');
  expect(NexiOpiService.isConnected).toBe(true);
  await pad.close();
});

// Yavin and the absent module are refused before the terminal is reserved; the two without a
// configuration come back as "not set up". Neither path reaches the code that stores a record.
test.each<[string, () => unknown, string]>([
  ['yavin_local', () => {}, 'Yavin'],
  ['worldline_tim', () => writeSettings({ tim_terminal_id: '' }), 'Configuration TPE introuvable'],
  ['nexi_opi', () => {}, 'Configuration Nexi OPI introuvable'],
  ['worldline_tim', () => (platform.worldlineTim = null), 'Module TPE non disponible'],
])('%s: a closing that can’t begin leaves no record', async (model, prepare, reason) => {
  prepare();
  expect(await run(model)).toMatchObject({
    success: false,
    clotureData: null,
    error: expect.stringContaining(reason),
  });
  expect(stored()).toEqual([]);
});

test('a closing that fails is stored with its reason, and not printed', async () => {
  const { balance } = terminal.sdk;
  // Here the terminal answers, and its failure is kept as an outcome under the usual id. The
  // refused login further down throws before there is an outcome, so the record gets the
  // `cloture_tpe_err_` id.
  terminal.sdk.balance = async () => ({ success: false, error: 'Hôte injoignable' });
  expect(await run()).toMatchObject({ success: false, printed: false, error: 'Hôte injoignable' });
  terminal.sdk.balance = balance;
  terminal.before.login = () => Promise.reject(new Error('Login refusé'));
  expect(await run()).toMatchObject({ success: false, error: 'Login refusé' });
  // Even after a failed login the terminal is left, down to its last step.
  expect(terminal.calls.at(-1)).toBe('dispose');
  expect(stored().map(({ id, error }) => [id.replace(/\d+/, ''), error])).toEqual([
    ['cloture_tpe_', 'Hôte injoignable'],
    ['cloture_tpe_err_', 'Login refusé'],
  ]);
  expect(printer.jobs).toEqual([]);
});

test('a closing that the disk refuses is printed all the same, and said', async () => {
  expectConsole('TpeLogService: Erreur écriture log', 'Clôture TPE non enregistrée');
  const { write } = platform.database;
  // Replaced only now, so that the setup's own writes have gone through.
  platform.database.write = () => {
    throw new Error('disk full');
  };
  const result = await run();
  platform.database.write = write;
  // The terminal has closed its day whatever the disk does, so success stays true and storeError
  // alone tells of the loss.
  expect(result).toMatchObject({
    success: true,
    printed: true,
    storeError: expect.stringMatching(/^La clôture n'a pas pu être enregistrée : ./),
  });
  expect(stored()).toEqual([]);
});

test('a terminal that never answers can be switched off, and a late answer doesn’t end the next payment', async () => {
  let answerLate = () => {};
  // The balance stays open until the test calls answerLate.
  terminal.before.balance = () =>
    new Promise<void>((resolve) => {
      answerLate = resolve;
    });
  const closing = run();
  // Without this wait the switching off could hit an earlier step than the balance.
  await vi.waitFor(() => expect(terminal.calls).toContain('balance'));
  const switchingOff = switchOffTerminal(WorldlineTimService);
  // The terminal still counts as busy while it is being switched off.
  await expect(terminalUse.run(async () => 'paid')).rejects.toThrow('Terminal occupé');
  await switchingOff;
  expect(await closing).toMatchObject({ success: false, error: expect.stringContaining('désactivé') });

  terminal.calls.length = 0;
  await terminalUse.run(async () => {
    // The closing was given up long ago, so this answer must set nothing in motion. A logout or
    // disconnect now would cut off the payment that holds the terminal; the 20 ms give such a
    // stray call time to show.
    answerLate();
    await new Promise((resolve) => setTimeout(resolve, 20));
  });
  expect(terminal.calls).toEqual([]);
});
