/*
 * Tests how the register deals with its back office: where the token is kept, which addresses are
 * accepted, how the answer about the catalogue is read, and what pairing and unpairing leave
 * behind. Each test starts from a freshly paired register with a simulated office whose answers
 * can be replaced. The mesh and the seeding are replaced by spies, so the tests count the calls
 * without running the work behind them.
 */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { BackupSyncService } from '../backup/BackupSyncService';
import { ConfigAuthorityService } from '../data/ConfigAuthorityService';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { RealmService } from '../data/RealmService';
import { MultiCaisseSyncService } from '../mesh/MultiCaisseSyncService';
import { platform, providePlatform } from '../platform/platform';
import { ImprimanteIntegreeService } from '../printing/ImprimanteIntegreeService';
import { addPrinter } from '../testing/addPrinter';
import { expectConsole } from '../testing/expectConsole';
import { pairedRegister } from '../testing/pairedRegister';
import { changeCatalogMaps } from './client/catalogMaps';
import { SorvakCloudService } from './SorvakCloudService';
import { SeedingService } from './seeding/SeedingService';

let running: Awaited<ReturnType<typeof pairedRegister>>;
const mesh = vi.spyOn(MultiCaisseSyncService, 'reevaluerConfigurationBo');
const seeding = vi.spyOn(SeedingService, 'runSeedingDecision');
beforeEach(async () => {
  // Pairing comes before the spies are reset, so calls that it causes aren't counted in the tests.
  running = await pairedRegister();
  mesh.mockReset().mockResolvedValue(null);
  seeding.mockReset().mockResolvedValue();
});
afterEach(async () => {
  // Releases the lock that some of the cases set, so that it doesn't carry over to the next test.
  ConfigAuthorityService.setCatalogLocked(false);
  await running.close();
});

test('the token of an earlier version moves to the secrets, and no other file keeps it', async () => {
  // Removes the token that pairing has stored; otherwise the old place would not be needed.
  await SorvakCloudService.setJwt(null);
  await expect(SorvakCloudService.getAuthHeaders()).rejects.toThrow('Non pairé');
  await platform.keyValue.set('@sorvak_cloud_jwt', 'token');
  // Asking for the headers is what triggers the move, so the files may be read only after this.
  expect(await SorvakCloudService.getAuthHeaders()).toMatchObject({ Authorization: 'Bearer token' });
  // Reads the files on disk and not through the platform, to see where the token really lies.
  const read = (name: string) => readFile(join(running.register.folder, name), 'utf8');
  expect(await read('key-values.json')).not.toContain('token');
  expect(await read('secrets.json')).toContain('token');
});

test.each([
  ['https://bo.example/', true],
  ['http://127.0.0.1:4300', true],
  ['http://localhost:4300', true],
  ['http://bo.example', false],
  ['http://127.0.0.1.example', false],
  ['bo.example', false],
])('a back office at %s: %s', (backOfficeAddress, isReached) => {
  // Plain http is accepted for the register's own machine only. "127.0.0.1.example" merely begins
  // like such an address and is another host, and "bo.example" lacks a scheme.
  providePlatform({ ...platform, settings: { backOfficeAddress } });
  // Kept as a function, because the address is refused by throwing and `expect` has to make the
  // call itself.
  const address = () => SorvakCloudService.getApiBaseUrl();
  if (isReached) expect(address()).toBe(backOfficeAddress);
  else expect(address).toThrow('https:');
});

/**
 * What holds when the answer grants nothing or can't be used. The table below varies it: "FULL" in
 * capitals isn't a known tier and gives "none", while an HTML page or a status of 500 leaves the
 * earlier tier alone, even if the body names one.
 */
const refused = { virgin: false, push_creates_from_device_allowed: false, catalog_locked_by_bo: false };
test.each([
  [{ virgin: true }, { ...refused, virgin: true, push_creates_from_device_allowed: true }, 'none', false],
  [{ virgin: true, catalog_locked_by_bo: true }, { virgin: true, catalog_locked_by_bo: true }, 'none', true],
  [{ bo_sync_tier: 'full' }, { ...refused, bo_sync_tier: 'full' }, 'full', false],
  [{ bo_sync_tier: 'FULL' }, refused, 'none', false],
  ['HTML page' as const, refused, 'reporting', false],
  [{ status: 500, bo_sync_tier: 'full' }, refused, 'reporting', false],
])('the context %j is taken as %j', async (answer, expected, tier, isLocked) => {
  // Starts from a tier that none of the answers contains. "reporting" afterwards means that the
  // answer was ignored, and "none" that it was read without a valid tier.
  await SorvakCloudService.persistBoSyncTierFromResponse({ bo_sync_tier: 'reporting' });
  // Storing the starting tier may call the mesh as well, and that call must not count.
  mesh.mockClear();
  // Text is sent as it is; an object becomes the body of an answer, with status 500 only where the
  // row has a status.
  const fault =
    typeof answer === 'string' ? answer : { says: answer, status: 'status' in answer ? 500 : 200 };
  running.office.fail('GET catalog/push-creates-context', fault);

  expect(await SorvakCloudService.fetchCatalogPushCreatesContext()).toMatchObject(expected);
  expect(await SorvakCloudService.getBoSyncTier()).toBe(tier);
  expect(await SorvakCloudService.isCatalogLockedByBo()).toBe(isLocked);
  // The lock is checked in both places, as the stored answer and the authority that the settings
  // ask must agree.
  expect(ConfigAuthorityService.isCatalogLocked()).toBe(isLocked);
  // The mesh is evaluated again once if the tier has left "reporting", and not at all if the
  // answer was unusable.
  expect(mesh).toHaveBeenCalledTimes(tier === 'reporting' ? 0 : 1);
  expect(seeding).toHaveBeenCalledTimes(tier === 'full' ? 1 : 0);
});

// The order of the cases matters: the blank code comes after "07" and must leave it there. The
// number 0 is a real code and becomes "0", so a plain test for falsy values would be wrong.
test('the code that the back office gives the register is stored without blanks, and an empty one keeps it', async () => {
  for (const [given, stored] of [
    [' 07 ', '07'],
    [' ', '07'],
    [0, '0'],
  ] as const) {
    await SorvakCloudService.applyCloudDeviceIdentityFromBody({
      code_caisse: given,
      code_caisse_locked: true,
    });
    expect(ConfigurationManagerService.getConfiguration('code_caisse')).toBe(stored);
  }
  expect(await SorvakCloudService.isCodeCaisseCloudLocked()).toBe(true);
});

test('changes of the maps that overlap all count', async () => {
  // All three changes start before any has finished. If each read the maps and wrote them back
  // without waiting for the others, the last one would drop the keys of the rest.
  await Promise.all(
    ['a', 'b', 'c'].map((id, version) =>
      changeCatalogMaps(({ versions, fingerprints }) => {
        versions[id] = version;
        fingerprints[id] = id;
      }),
    ),
  );
  expect(await SorvakCloudService.getCatalogVersions()).toEqual({ a: 0, b: 1, c: 2 });
  expect(await SorvakCloudService.getCatalogPushFingerprints()).toEqual({ a: 'a', b: 'b', c: 'c' });
});

test('after unpairing the register has another code, and its printers follow it', async () => {
  expectConsole(
    'Code appareil non enregistre',
    'Erreur lors de la mise à jour de la configuration imprimante_ticket_id',
  );
  const former = await BackupSyncService.getDeviceCode();
  await platform.keyValue.set('@quillora_device_code', former);
  const id = await ImprimanteIntegreeService.ensureImprimanteIntegree('K9_LITE');
  // One printer belongs to this register and the other to a different one, so the test can tell a
  // printer that follows the new code from one that must not be touched.
  addPrinter('usb', { host: '127.0.0.1', port: 1 }, { ownerDeviceId: former });
  addPrinter('theirs', { host: '127.0.0.1', port: 1 }, { ownerDeviceId: 'THEIRS22' });
  ConfigurationManagerService.updateConfiguration('imprimante_ticket_id', id!);
  await platform.keyValue.set('@quillora_paired_bl', 'house-1');
  // Sets a tier other than "none", so that the reset by unpairing can be seen.
  await SorvakCloudService.persistBoSyncTierFromResponse({ bo_sync_tier: 'full' });

  await SorvakCloudService.clearPairing();
  expect([await SorvakCloudService.isPaired(), await SorvakCloudService.getBoSyncTier()]).toEqual([
    false,
    'none',
  ]);
  // The business location outlasts the unpairing, unlike the token and the tier.
  expect(await SorvakCloudService.getPairedBl()).toBe('house-1');

  // The next start draws another code.
  vi.spyOn(BackupSyncService, 'getDeviceCode').mockResolvedValue('NEWCODE2');
  await platform.keyValue.set('@quillora_device_code', 'NEWCODE2');
  // Gives the printers of the former code to the new one. It needs the former code from before
  // unpairing, which is why the test draws the new one only now.
  await ImprimanteIntegreeService.dedoublonner();
  const owners = [...RealmService.getRealm().all('Imprimante')].map((printer) => [
    printer.id,
    printer.ownerDeviceId,
  ]);
  // The map has exactly three entries: the built-in printer has an id made from the code in lower
  // case, and the one under the former code is gone and not kept as a duplicate.
  expect(new Map(owners as [string, string][])).toEqual(
    new Map([
      ['usb', 'NEWCODE2'],
      ['theirs', 'THEIRS22'],
      ['printer-internal-newcode2-com', 'NEWCODE2'],
    ]),
  );
  // The receipt printer was set to the former built-in id, so the setting has to move along with
  // it.
  expect(ConfigurationManagerService.getConfiguration('imprimante_ticket_id')).toBe(
    'printer-internal-newcode2-com',
  );
  // Also takes away the two spies made at the top of the file, so a test placed after this one
  // could no longer count on them.
  vi.restoreAllMocks();
});
