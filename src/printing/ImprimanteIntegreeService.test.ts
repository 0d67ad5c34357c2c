/*
 * Checks how the record of a built-in printer is made, how older records are merged into it, and
 * what the back office is told of them. Every test gets a fresh register whose device code is both
 * answered by the mocked service and stored, as no record is made unless the two agree. A
 * simulated serial device stands behind /dev/ttyS1, while a Sunmi printer is there only once
 * connectSunmi was called. The last test lets a real local HTTP server play the back office.
 */
import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startSerialDevice } from '../../device/testing/startSerialDevice';
import { BackupSyncService } from '../backup/BackupSyncService';
import { ConfigAuthorityService } from '../data/ConfigAuthorityService';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { RealmService } from '../data/RealmService';
import type { Imprimante } from '../data/records';
import type { SunmiPrinter } from '../platform/BuiltInPrinters';
import { platform, providePlatform } from '../platform/platform';
import { addStation } from '../testing/addStation';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { DeviceCapabilitiesService } from './DeviceCapabilitiesService';
import { ImprimanteIntegreeService } from './ImprimanteIntegreeService';
import { ImprimanteService } from './ImprimanteService';

const CODE = 'ABCD2345';
/**
 * The id holds the device code in lower case and the model. Being the same each time, it lets a
 * second call find the record instead of making another.
 */
const SUNMI_ID = 'printer-internal-abcd2345-sunmi';

let register: TestRegister;
let line: Awaited<ReturnType<typeof startSerialDevice>>;
beforeEach(async () => {
  vi.spyOn(BackupSyncService, 'getDeviceCode').mockResolvedValue(CODE);
  line = await startSerialDevice();
  register = await freshRegister({
    peripherals: { serialFileOf: (name) => (name === '/dev/ttyS1' ? line.path : undefined) },
  });
  // Must equal the mocked code: _codeAppareilPersiste compares the two and answers null when they
  // differ.
  await platform.keyValue.set('@quillora_device_code', CODE);
});
afterEach(async () => {
  vi.restoreAllMocks();
  // A test below locks the catalogue; the lock must not outlast it.
  ConfigAuthorityService.setCatalogLocked(false);
  line.stop();
  await register.close();
});

/**
 * Adds a Sunmi record that belongs to no device unless `values` says so. They are spread last and
 * thus win over the defaults.
 */
function add(id: string, values: Partial<Imprimante> = {}): void {
  const realm = RealmService.getRealm();
  const now = new Date();
  realm.write(() =>
    realm.create('Imprimante', {
      id,
      libelle: 'Imprimante intégrée Sunmi',
      modele: 'SUNMI',
      largeurCaracteres: 32,
      typeConnexion: 'SUNMI',
      actif: true,
      dateCreation: now,
      dateModification: now,
      ...values,
    }),
  );
}

/**
 * Puts a Sunmi printer into the terminal. The rest of the current platform is kept, so call it
 * only after the register has been set up.
 */
function connectSunmi(): void {
  const SunmiPrinter = {
    connect: async () => {},
    getPrinterStatus: async () => 1,
  } as unknown as SunmiPrinter;
  providePlatform({ ...platform, builtInPrinters: { SunmiPrinter } });
}

const ids = () => ImprimanteService.getAllImprimantes().map(({ id }) => id);

test('the record of the built-in printer is made once, and only under a device code that lasts', async () => {
  expectConsole('Code appareil non enregistre');
  const { ensureImprimanteIntegree } = ImprimanteIntegreeService;
  const id = 'printer-internal-abcd2345-com';
  // The second call finds the record by its id and writes nothing, so one record is left.
  expect([await ensureImprimanteIntegree('K9_LITE'), await ensureImprimanteIntegree('K9_LITE')]).toEqual([
    id,
    id,
  ]);
  expect(ImprimanteService.getAllImprimantes()).toEqual([
    expect.objectContaining({ id, adresse: '/dev/ttyS1', port: 2_000_000, ownerDeviceId: CODE }),
  ]);
  // The cast lets a model through that the type forbids; no record can be built for it.
  expect(await ensureImprimanteIntegree('P2' as 'SUNMI')).toBeNull();
  // The service still answers the code, but it is no longer stored, so it might be another one
  // after the next start.
  await platform.keyValue.remove('@quillora_device_code');
  expect(await ensureImprimanteIntegree('SUNMI')).toBeNull();
  expect(ids()).toEqual([id]);
});

test('older records of a printer that answers are merged with all that points at them', async () => {
  // Comes from the first merge below, which runs while no Sunmi printer answers.
  expectConsole('[Imprimantes] Modele SUNMI ecarte de la fusion');
  add('old', { largeurCaracteres: 40, actif: false });
  add('older', { isImprimanteCaisse: true, ownerDeviceId: CODE });
  // Two records that must survive: this one belongs to another device, and the label of the next
  // differs by a blank at its end.
  add('theirs', { ownerDeviceId: 'THEIRS22' });
  add('other', { libelle: 'Imprimante intégrée Sunmi ' });
  addStation('bar', { imprimanteId: 'older' });
  addStation('kitchen', { imprimanteId: 'other' });
  ConfigurationManagerService.updateConfiguration('imprimante_ticket_id', 'old');

  expect(await ImprimanteIntegreeService.dedoublonner()).toBe(0);
  connectSunmi();
  // The two that go are 'old' and 'older'.
  expect(await ImprimanteIntegreeService.dedoublonner()).toBe(2);

  expect(ids()).toEqual(['theirs', 'other', SUNMI_ID]);
  const realm = RealmService.getRealm();
  // The width of 40 and the inactive state come from 'old', the mark as the register's printer
  // from 'older': what was set on either record isn't lost.
  expect(realm.find('Imprimante', SUNMI_ID)).toMatchObject({
    largeurCaracteres: 40,
    actif: false,
    isImprimanteCaisse: true,
  });
  // The bar pointed at 'older' and moves along; the kitchen's printer was not merged, so its
  // station stays as it was.
  expect(Array.from(realm.all('CentreProduction'), (station) => station.imprimanteId)).toEqual([
    SUNMI_ID,
    'other',
  ]);
  expect(ConfigurationManagerService.getConfiguration('imprimante_ticket_id')).toBe(SUNMI_ID);
  // A second run finds nothing more to merge.
  expect(await ImprimanteIntegreeService.dedoublonner()).toBe(0);
});

test("what belongs to the back office's catalogue is never merged while it owns that", async () => {
  connectSunmi();
  add('known');
  add('unknown');
  // Only keys that start with 'imprimante:' protect a record. 'known' is therefore kept, while
  // 'unknown' is merged, as its id appears only under an article.
  await platform.keyValue.set(
    '@sorvak_catalog_server_versions',
    '{"imprimante:known":3,"article:unknown":1}',
  );
  // Without the lock idsOfCatalogue answers an empty list, whatever versions are stored.
  ConfigAuthorityService.setCatalogLocked(true);
  expect(await ImprimanteIntegreeService.dedoublonner()).toBe(1);
  expect(ids()).toEqual(['known', SUNMI_ID]);
});

test('the back office hears what hangs on the register, or the register why it did not', async () => {
  // One message for each of the three declarations that fail; the one that succeeds logs nothing.
  expectConsole(
    "[Capacites] NotPairedError [TextError]: Non pairé : associez d'abord la cai",
    '[Capacites] BackOfficeRefusal: Appareil inconnu',
    '[Capacites] BackOfficeRefusal: declare-capabilities (500)',
  );
  const { declareCapabilities } = DeviceCapabilitiesService;
  await ImprimanteIntegreeService.ensureImprimanteIntegree('SUNMI');
  // With the record made above, two printers of model SUNMI: the model is declared once, but both
  // labels are, this one without its blanks.
  add('second', { ownerDeviceId: CODE, libelle: ' Bar ' });
  // Not built in, yet listed among the internal printers because it hangs on a COM port.
  add('serial', { ownerDeviceId: CODE, modele: 'EPSON', typeConnexion: 'COM', libelle: 'Cuisine' });
  add('theirs', { ownerDeviceId: 'THEIRS22' });

  // Three answers for four declarations, as the first fails for want of a token and never reaches
  // the server.
  const answers: [status: number, body: string][] = [
    [200, ''],
    [403, '{"error":"Appareil inconnu"}'],
    [500, ''],
  ];
  const heard: { request: IncomingMessage; body: string }[] = [];
  const server = createServer(async (request, response) => {
    heard.push({ request, body: await text(request) });
    const [status, body] = answers.shift()!;
    response.writeHead(status).end(body);
  }).listen(0, '127.0.0.1');
  // Port 0 lets the system choose a free one, which can be read only once the server listens.
  await new Promise((open) => server.once('listening', open));
  const backOfficeAddress = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
  providePlatform({ ...platform, settings: { backOfficeAddress } });

  expect(await declareCapabilities()).toEqual({ ok: false, error: expect.stringMatching(/^Non pairé/) });
  await platform.keyValue.set('@sorvak_cloud_jwt', 'token');
  expect(await declareCapabilities()).toMatchObject({ ok: true });
  expect(await declareCapabilities()).toEqual({ ok: false, error: 'Appareil inconnu' });
  expect(await declareCapabilities()).toEqual({ ok: false, error: 'declare-capabilities (500)' });
  server.close();

  // The first request to arrive is that of the second declaration, the one that was accepted.
  const { request, body } = heard[0]!;
  expect([request.method, request.url]).toEqual(['POST', '/api/quillora-device/declare-capabilities']);
  expect(request.headers.authorization).toBe('Bearer token');
  expect(JSON.parse(body)).toEqual({
    device_code: CODE,
    available_ports: ['/dev/ttyS1'],
    available_usb_devices: [],
    builtin_printer_models: ['SUNMI'],
    platform: 'android',
    app_version: expect.stringMatching(/^\d+\.\d+\.\d+$/),
    tpe_capable: true,
    internal_printers: ['Imprimante intégrée Sunmi', 'Bar', 'Cuisine'],
    internal_printers_provision: [
      {
        id: SUNMI_ID,
        libelle: 'Imprimante intégrée Sunmi',
        modele: 'SUNMI',
        largeurCaracteres: 48,
        typeConnexion: 'SUNMI',
        adresse: 'service_integre',
        port: 0,
      },
    ],
    assigned_config: null,
  });
});
