/*
 * Follows prints and drawer pulses to where they come out: a fake network printer, a spied mesh,
 * or fake modules for the printers inside terminals. Each test starts with a fresh register and
 * its own network printer, and compares what arrived as hexadecimal text. Jobs that come in from
 * other registers are tested too, and at the end how the register's own printer is picked.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startNetworkPrinter } from '../../fakes/printer/startNetworkPrinter';
import { cloudEvents } from '../cloud/client/cloudEvents';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { RealmService } from '../data/RealmService';
import type { Imprimante } from '../data/records';
import { MultiCaisseSyncService } from '../mesh/MultiCaisseSyncService';
import type { BuiltInPrinters, SunmiPrinter } from '../platform/BuiltInPrinters';
import { platform, providePlatform } from '../platform/platform';
import { addPrinter } from '../testing/addPrinter';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { ImprimanteService } from './ImprimanteService';
import { PrintRelayService } from './PrintRelayService';

let register: TestRegister;
let printer: Awaited<ReturnType<typeof startNetworkPrinter>>;
beforeEach(async () => {
  register = await freshRegister();
  printer = await startNetworkPrinter();
});
afterEach(async () => {
  vi.restoreAllMocks();
  // The mesh switch sits on a shared object and would stay on for the next test.
  MultiCaisseSyncService.enabled = false;
  await register.close();
  await printer.stop();
});

/**
 * Adds a row that points at this test's network printer; `values` replace single fields, such as
 * the owner or the model.
 */
const add = (id: string, values?: Partial<Imprimante>) => addPrinter(id, printer, values);

/** The hexadecimal text that stands for these characters as bytes. */
const hex = (content: string) => Buffer.from(content, 'latin1').toString('hex');
/**
 * Printers inside a terminal get their bytes as base64, so this makes them comparable with `hex`.
 */
const ofPayload = (base64: unknown) => Buffer.from(String(base64), 'base64').toString('hex');

test('receipts and bills carry the logo, and copies are whole and few', async () => {
  const bar = add('bar');
  ConfigurationManagerService.updateConfiguration('ticket_logo_enabled', 'true');
  await platform.keyValue.set('sorvak_ticket_logo_escpos_base64', btoa('\x1dv0\xff'));
  expect(await PrintRelayService.print(bar, 'A')).toBe(true);
  // A production print carries no logo, and 2.7 copies are cut down to 2.
  expect(await PrintRelayService.print(bar, 'B', { kind: 'production', copies: 2.7 })).toBe(true);
  // Three jobs for two prints: each copy is sent by itself.
  expect(await printer.ended(3)).toEqual([hex('\x1dv0\xffA'), hex('B'), hex('B')]);

  // With the sending replaced, the number of copies can be counted without printing them. It works
  // because the service calls `_sendOnce` through its own object.
  const sends = vi.spyOn(PrintRelayService, '_sendOnce').mockResolvedValue(true);
  await PrintRelayService.print(bar, 'C', { copies: 1e9 });
  expect(sends).toHaveBeenCalledTimes(99);

  // A copy that fails costs the answer, not the other copies.
  sends.mockReset().mockResolvedValue(true).mockResolvedValueOnce(false);
  // The first copy answers false and the next two true. One false is enough for the whole answer,
  // yet the sending goes on to the third copy.
  expect(await PrintRelayService.print(bar, 'D', { copies: 3 })).toBe(false);
  expect(sends).toHaveBeenCalledTimes(3);
});

test('a logo that is no base64 keeps no receipt back, and one that is switched off stays away', async () => {
  expectConsole('[EscPosLogo] Impossible de préfixer le logo ESC/POS');
  const bar = add('bar');
  ConfigurationManagerService.updateConfiguration('ticket_logo_enabled', 'true');
  // A lone "%" can't be decoded as base64, so the receipt has to go out without a logo.
  await platform.keyValue.set('sorvak_ticket_logo_escpos_base64', '%');
  await PrintRelayService.print(bar, 'A');
  // The logo is readable again, so only the switch in the next line can keep it off the second
  // receipt.
  await platform.keyValue.set('sorvak_ticket_logo_escpos_base64', btoa('logo'));
  ConfigurationManagerService.updateConfiguration('ticket_logo_enabled', 'false');
  await PrintRelayService.print(bar, 'B');
  expect(await printer.ended(2)).toEqual([hex('A'), hex('B')]);
});

test('only a printer of another register goes over the mesh', async () => {
  const own = await PrintRelayService.getMyDeviceId();
  const theirs = add('theirs', { ownerDeviceId: 'THEIRS22' });
  // Eight characters from capitals and digits, without I, O, 0 and 1.
  expect(own).toMatch(/^[A-HJ-NP-Z2-9]{8}$/);
  // While the mesh is off, a printer of another register is still dialled from here.
  expect(await PrintRelayService.print(theirs, 'mesh off')).toBe(true);

  MultiCaisseSyncService.enabled = true;
  const request = vi
    .spyOn(MultiCaisseSyncService, 'sendPrintRequest')
    .mockReturnValue({ correlationId: 1, sent: true });
  // Neither the owner's own code nor a missing owner makes a printer remote, so both jobs stay
  // here although the mesh is on.
  await PrintRelayService.print(add('mine', { ownerDeviceId: own }), 'mine');
  await PrintRelayService.print(add('shared'), 'shared');
  expect(await printer.ended(3)).toEqual([hex('mesh off'), hex('mine'), hex('shared')]);
  expect(request).not.toHaveBeenCalled();

  const contexte = { table: '4' };
  expect(await PrintRelayService.print(theirs, 'A', { kind: 'production', contexte })).toBe(true);
  // The answer is the mesh's `sent` flag, so a request that didn't leave gives false.
  request.mockReturnValue({ correlationId: 2, sent: false });
  expect(await PrintRelayService.openDrawer(theirs)).toBe(false);
  const to = { targetDeviceId: 'THEIRS22', imprimanteId: 'theirs' };
  // The printer's name is put in front of the caller's context, and copies that weren't given
  // become 1. A drawer request carries no context.
  expect(request.mock.calls).toEqual([
    [{ ...to, kind: 'production', content: 'A', copies: 1, contexte: { imprimante: 'theirs', table: '4' } }],
    [{ ...to, kind: 'drawer', content: 'DRAWER', copies: 1 }],
  ]);
});

test('jobs of other registers are printed here, or answered with the reason', async () => {
  expectConsole('Module natif SunmiPrinter non trouvé', 'Sunmi openCashBox', 'Erreur ouverture tiroir Sunmi');
  MultiCaisseSyncService.enabled = true;
  // The owner is another register and the mesh is on, yet the job must print here: incoming jobs
  // don't look at the owner, or they would be handed on again.
  add('bar', { ownerDeviceId: 'THEIRS22' });
  add('inside', { modele: 'SUNMI' });
  const job = (imprimanteId: string, kind: 'report' | 'drawer', copies?: number) =>
    PrintRelayService.handleIncomingPrintJob({ imprimanteId, kind, content: 'A', copies });
  // Asking for 0 copies still prints one.
  expect(await job('bar', 'report', 0)).toEqual({ success: true });
  // For a drawer the content "A" is ignored, and the printer gets the pulse instead.
  expect(await job('bar', 'drawer')).toEqual({ success: true });
  expect(await printer.ended(2)).toEqual([hex('A'), '1b700019fa']);
  expect(await job('gone', 'report')).toEqual({
    success: false,
    error: 'Imprimante gone introuvable sur ce device',
  });
  // `print` would throw here; an incoming job turns the error into an answer that the other
  // register can show.
  expect(await job('inside', 'report')).toEqual({
    success: false,
    error: 'Imprimante Sunmi non connectée',
  });
  // A drawer inside the terminal that fails gives no reason, only false.
  expect(await job('inside', 'drawer')).toEqual({ success: false });
});

function buildIn(builtInPrinters: BuiltInPrinters): void {
  // Replaces the built-in printers and keeps the rest of the platform as it is.
  providePlatform({ ...platform, builtInPrinters });
}

test('the printer inside a terminal is connected once, and again after it was lost', async () => {
  expectConsole('getPrinterStatus échoué');
  const inside = add('inside', { modele: 'SUNMI' });
  // No module is built in yet, so the first copy throws and the second is never tried.
  await expect(PrintRelayService.print(inside, 'A', { copies: 2 })).rejects.toThrow(
    'Imprimante Sunmi non connectée',
  );
  const sunmi = {
    connect: vi.fn(async () => {}),
    // Out of paper: connected all the same.
    getPrinterStatus: vi.fn(async () => 4),
    sendRAWData: vi.fn(async () => {}),
    openCashBox: vi.fn(async () => {}),
  };
  buildIn({ SunmiPrinter: sunmi as unknown as SunmiPrinter });
  // Started together, the print and the drawer have to share a single connection.
  await Promise.all([PrintRelayService.print(inside, 'Café'), PrintRelayService.openDrawer(inside)]);
  expect(sunmi.connect).toHaveBeenCalledTimes(1);
  expect(sunmi.openCashBox).toHaveBeenCalledTimes(1);

  // One failed status question counts as a lost connection, so the next print connects again
  // before it sends.
  sunmi.getPrinterStatus.mockRejectedValueOnce(new Error('service lost'));
  expect(await PrintRelayService.print(inside, '\xe9 \x1c&\xb9\xac\x1c. \xe9')).toBe(true);
  expect(sunmi.connect).toHaveBeenCalledTimes(2);
  // Outside Chinese mode é leaves as the two bytes c3 a9. Between the two mode commands b9 ac
  // stays untouched, since recoding would break the Chinese character.
  expect(sunmi.sendRAWData.mock.calls.map(([payload]: unknown[]) => ofPayload(payload))).toEqual([
    '436166c3a9',
    'c3a9201c26b9ac1c2e20c3a9',
  ]);
});

test('each maker of terminals says in its own way that nothing was printed', async () => {
  const nexgo = add('nexgo', { modele: 'NEXGO' });
  const smartPos = add('smartpos', { modele: 'SMARTPOS' });
  await expect(PrintRelayService.print(nexgo, 'A')).rejects.toThrow('Imprimante NexGo non connectée');
  await expect(PrintRelayService.print(smartPos, 'A')).rejects.toThrow(
    'Imprimante SmartPOS (Worldline) non connectée',
  );
  // Handed out one for each copy: -4 makes the first print false, while null and 0 are both good
  // enough for the two copies of the second.
  const answers = [-4, null, 0];
  buildIn({
    Nexgo: { printEscposData: async () => answers.shift() },
    printNexGoReceipt: async () => 0,
    SmartPosPrinter: {
      checkConnection: async () => {},
      printFromEscposBase64: () => Promise.reject(new Error('no paper')),
    },
  });
  expect(await PrintRelayService.print(nexgo, 'A')).toBe(false);
  expect(await PrintRelayService.print(nexgo, 'A', { copies: 2 })).toBe(true);
  // A rejection of the module isn't turned into false; it reaches the caller with its own message.
  await expect(PrintRelayService.print(smartPos, 'A')).rejects.toThrow('no paper');
});

test("the register's printer is the chosen one, the marked one, or the first", () => {
  const chosen = () => ImprimanteService.getImprimanteCaisse()?.id;
  expect(chosen()).toBeUndefined();
  const off = add('z', { actif: false });
  add('a');
  ConfigurationManagerService.updateConfiguration('imprimante_ticket_id', 'z');
  // The printer named in the configuration is the answer here even though it isn't active.
  expect(chosen()).toBe('z');
  ImprimanteService.setImprimanteCaisse('a');
  expect(chosen()).toBe('a');
  // Nothing is chosen anew: making "z" active is enough for it to win over "a" again.
  RealmService.getRealm().write(() => {
    off.actif = true;
  });
  expect(chosen()).toBe('z');
  // Nobody else chooses for a register that was unlinked.
  cloudEvents.emit('unpaired');
  expect(chosen()).toBe('z');
  // Before the unlinking "z" won over this choice as soon as it was active; now "a" stays the
  // answer.
  ImprimanteService.setImprimanteCaisse('a');
  expect(chosen()).toBe('a');
  ImprimanteService.setImprimanteCaisse('gone');
  // An id that no printer has leaves none of them marked.
  expect(ImprimanteService.getAllImprimantes().map((row) => row.isImprimanteCaisse)).toEqual([false, false]);
});
