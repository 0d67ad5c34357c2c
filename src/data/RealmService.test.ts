/*
 * Runs RealmService against a real device that keeps its database in a temporary folder, so that
 * closing, loss of the device and damage to the version can be played through. Each test starts
 * with an empty folder and the service closed, and opens the database itself with `init`. Some
 * tests go past the service and change the file with SQL, to bring about states that the service
 * wouldn't produce. The last ones cover the order of identifiers and the separation of two
 * registers.
 */
import { mkdtemp, rm, stat } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createDevice, type Device } from '../../device/createDevice';
import { platform, providePlatform } from '../platform/platform';
import { expectConsole } from '../testing/expectConsole';
import { separateRegister } from '../testing/separateRegister';
import { ConfigurationManagerService } from './ConfigurationManagerService';
import { followTypes } from './followTypes';
import { formatMontant } from './money/formatMontant';
import { RealmService } from './RealmService';
import type { ObjectStore } from './store/ObjectStore';
import { shouldCompact } from './store/shouldCompact';

let dataFolder: string;
let device: Device;

beforeEach(async () => {
  dataFolder = await mkdtemp(join(tmpdir(), 'realm-'));
  device = await createDevice({ dataFolder });
  providePlatform(device.platform);
});
// The service is closed while its device still runs, and the folder is removed only after the
// device has stopped using it.
afterEach(async () => {
  vi.restoreAllMocks();
  RealmService.close();
  await device.stop();
  await rm(dataFolder, { recursive: true });
});

/**
 * Hands back the stored record, which some tests keep in order to see what becomes of it later.
 */
const famille = (realm: ObjectStore, id: string, libelle = id) =>
  realm.write(() => realm.create('Famille', { id, libelle, centresProduction: [] }));
/**
 * Goes straight to the device's database, past the store; each statement is run once.
 */
const run = (...statements: string[]) =>
  platform.database.write({
    first: true,
    statements,
    runs: statements.map((_, place) => [place]),
    last: true,
  });
/**
 * In the order of the store, unsorted, since several tests are about that order.
 */
const ids = (realm: ObjectStore) => [...realm.all('Famille')].map(({ id }) => id);

test('the database is there from the first init until it is closed', async () => {
  const absent = "Realm n'est pas initialisé. Appelez init() d'abord.";
  expect([RealmService.isReady(), RealmService.getSchemaVersion()]).toEqual([false, 0]);
  expect(() => RealmService.getRealm()).toThrow(absent);

  // The second call comes while the first is still opening and has to join it; two stores on one
  // file would not know of each other's changes.
  const [one, two] = await Promise.all([RealmService.init(), RealmService.init()]);
  expect(one).toBe(two);
  expect([RealmService.isReady(), RealmService.getSchemaVersion()]).toEqual([true, 52]);
  const record = famille(RealmService.getRealm(), 'a');
  expect(ids(await RealmService.init())).toEqual(['a']);
  expect(record.libelle).toBe('a');

  // Closing drops the store altogether, so the message is that of a database never opened, and not
  // the one for a lost device.
  RealmService.close();
  expect(RealmService.isReady()).toBe(false);
  expect(() => RealmService.getRealm()).toThrow(absent);
});

test('whoever opens the database finds the modes for tips in it', async () => {
  // Every `init` seeds these modes, so the second round shows that they aren't added twice.
  for (let times = 0; times < 2; times++) {
    const modes = [...(await RealmService.init()).all('ModePaiement')];
    expect(modes.map(({ libelle }) => libelle)).toEqual(['Pourboire Espèces', 'Pourboire TPE']);
  }
});

test('when the device disappears the database is closed, and the next init opens it again', async () => {
  const warn = expectConsole('Realm est fermé, réinitialisation...');
  const realm = await RealmService.init();
  const record = famille(realm, 'a');
  ConfigurationManagerService.updateConfiguration('devise_defaut', 'EUR');
  await device.stop();

  expect(realm.isClosed).toBe(true);
  expect(() => famille(realm, 'b')).toThrow();
  expect(() => RealmService.getRealm()).toThrow('Realm est fermé. Réinitialisez avec init().');
  expect(warn).not.toEqual([]);
  // Ready means that there is data to read, which outlives the device; only writing is cut off.
  expect([RealmService.isReady(), RealmService.takesWrites()]).toEqual([true, false]);
  // A screen that is still drawn goes on showing what it showed.
  expect(record.libelle).toBe('a');
  // EUR comes from the setting stored before the device went, so settings are still read.
  expect(formatMontant(3)).toBe('3.00 EUR');
  // One that opens now follows the changes to come.
  const hear = vi.fn();
  const end = followTypes('Famille')(hear);

  await RealmService.init();
  // Forgets what the reopening itself may have announced, so that exactly one call is left for the
  // one write.
  hear.mockClear();
  famille(RealmService.getRealm(), 'b');
  expect(hear).toHaveBeenCalledOnce();
  end();
  expect(ids(RealmService.getRealm())).toEqual(['a', 'b']);
  // The record dates from before the loss. It can still be written because `init` reopens the same
  // store instead of making a new one.
  RealmService.getRealm().write(() => {
    record.libelle = 'changed';
  });
  expect(RealmService.getRealm().find('Famille', 'a')!.libelle).toBe('changed');
});

test('a device that disappears while the database is being opened leaves it closed', async () => {
  expectConsole("Erreur lors de l'initialisation de Realm");
  await RealmService.init();
  // Drops the store, so that the next `init` has to read the file again and meets the mock.
  RealmService.close();
  const { read } = platform.database;
  // The file arrives whole, but the device is gone before the opening is finished. Only the first
  // read is affected.
  vi.spyOn(platform.database, 'read').mockImplementationOnce(async () => {
    const file = await read();
    await device.stop();
    return file;
  });
  // The retry starts afresh because a failed `init` forgets its pending opening; otherwise it
  // would get the same failure again.
  famille(await RealmService.init().catch(() => RealmService.init()), 'a');
  expect(ids(RealmService.getRealm())).toEqual(['a']);
});

test('a file of a later program is refused and left untouched', async () => {
  famille(await RealmService.init(), 'a');
  // One above the version that this program writes, which is 52.
  run('PRAGMA user_version = 53');
  RealmService.close();
  const log = expectConsole("Erreur lors de l'initialisation de Realm");
  const before = await platform.database.read();
  await expect(RealmService.init()).rejects.toThrow('version 53');
  expect(log).toHaveLength(1);
  // The store is kept only after it has opened, so a refusal leaves none behind.
  expect(RealmService.isReady()).toBe(false);
  expect(Buffer.compare(before, await platform.database.read())).toBe(0);

  // With the old number back the file opens with its record, so the version alone was the reason
  // for the refusal.
  run('PRAGMA user_version = 52');
  expect(ids(await RealmService.init())).toEqual(['a']);
});

// Both limits are strict: the file must be larger than 62,914,560 bytes, which is 60 times 1024
// times 1024, and less than half of it in use.
test.each([
  [62_914_560, 0, false],
  [62_914_561, 0, true],
  [100_000_000, 50_000_000, false],
  [100_000_000, 49_999_999, true],
])('a file of %i bytes with %i in use is compacted: %s', (total, used, compacted) => {
  expect(shouldCompact(total, used)).toBe(compacted);
});

test('a large file that is mostly empty is compacted at opening, and reads the same afterwards', async () => {
  const realm = await RealmService.init();
  // Created against the alphabet, and with a gap after the deletion, so that an order by
  // identifier or a renumbering would show.
  for (const id of ['d', 'c', 'b', 'a']) famille(realm, id);
  realm.write(() => realm.delete(realm.find('Famille', 'c')!));
  RealmService.close();
  // Dropping the table frees its pages but leaves the file at its size: large and mostly empty, as
  // compaction requires.
  run(
    'CREATE TABLE "large" ("data")',
    'INSERT INTO "large" VALUES (zeroblob(70000000))',
    'DROP TABLE "large"',
  );
  expect((await platform.database.state()).total).toBeGreaterThan(70_000_000);

  expect(ids(await RealmService.init())).toEqual(['d', 'b', 'a']);
  expect((await stat(join(dataFolder, 'register.db'))).size).toBeLessThan(10_000_000);
  // A record added afterwards must still come last.
  famille(RealmService.getRealm(), 'e');
  expect(ids(RealmService.getRealm())).toEqual(['d', 'b', 'a', 'e']);
});

test('identifiers are version-4 UUIDs in the order of time, and differ within one moment', () => {
  const now = vi.spyOn(Date, 'now').mockReturnValue(1.8e12);
  const made = Array.from({ length: 200 }, () => RealmService.generateUUID());
  // The 4 marks the version, and 8, 9, a or b the variant.
  const uuid = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/;
  expect(made.filter((id) => !uuid.test(id))).toEqual([]);
  expect(new Set(made).size).toBe(200);
  now.mockReturnValue(1.8e12 + 1);
  // One millisecond later, a new identifier must sort after all 200 earlier ones when compared as
  // text.
  expect(made.filter((id) => id >= RealmService.generateUUID())).toEqual([]);
});

test('two registers in one test know nothing of each other', async () => {
  const realm = await RealmService.init();
  // Loads the service a second time with a register of its own, as the imported one is a single
  // shared object.
  const { register, modules } = await separateRegister(() => import('./RealmService'));
  const other = modules.RealmService.getRealm();
  famille(realm, 'mine');
  famille(other, 'theirs');
  expect([ids(realm), ids(other)]).toEqual([['mine'], ['theirs']]);
  await register.close();
  expect(ids(RealmService.getRealm())).toEqual(['mine']);
});
