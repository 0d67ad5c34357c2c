/*
 * Runs backups against a fresh register with real files in temporary folders, and looks at what is
 * left on the disk. The tests cover the form of the document, sales made during the writing, the
 * clearing of old backups, a full disk, and volumes that come, go or can be written in part. Spies
 * change single file functions where a disk wouldn't fail by itself. Expected console messages are
 * announced with `expectConsole` before the step that causes them.
 */
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { temporaryFolder } from '../../../device/testing/temporaryFolder';
import { RealmService } from '../../data/RealmService';
import type { Volume } from '../../platform/Files';
import { platform } from '../../platform/platform';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { sellExampleDay } from '../../testing/sellExampleDay';
import { sellVente } from '../../testing/sellVente';
import { BackupService } from '../BackupService';
import type { BackupResult } from './backupFiles';
import { backupName } from './backupName';

let register: TestRegister;
/**
 * The register asks for this through a function, so a test plugs a volume in or pulls it out by
 * assigning a new list.
 */
let volumes: Volume[];
beforeEach(async () => {
  volumes = [];
  register = await freshRegister({ volumes: async () => volumes });
});
afterEach(async () => {
  BackupService.setCustomBackupPath(null);
  // The real functions are put back before the register closes, so that closing doesn't run into a
  // spy.
  vi.restoreAllMocks();
  await register.close();
});

const folder = () => join(platform.files.external, 'backups');
/**
 * Replaces the list, so one volume at most is plugged in after a call.
 */
const addVolume = (ownFolder: string | null = null) => {
  const path = temporaryFolder();
  volumes = [{ path, label: 'Clé', ownFolder }];
  return path;
};
/**
 * Fails the test on a failed backup and narrows the type, so that `filepath` and the like can be
 * read afterwards.
 */
function expectSuccess(result: BackupResult): asserts result is Extract<BackupResult, { success: true }> {
  expect(result).toMatchObject({ success: true });
}

test('a backup holds every record and a few settings, in the form of indented JSON', async () => {
  sellExampleDay();
  await platform.keyValue.setMany({ '@quillora_backup_type': 'cloud', other: 'x' });
  const result = await BackupService.createBackup();
  expectSuccess(result);
  const text = readFileSync(result.filepath, 'utf8');
  const payload = JSON.parse(text);
  // Comparing to a boolean keeps a mismatch from printing both whole texts.
  expect(text === JSON.stringify(payload, null, 2)).toBe(true);
  // Comparing lists checks the order of the members, too, which comparing objects would not.
  expect(Object.keys(payload)).toEqual([
    ...['version', 'date', 'appVersion', 'databaseVersion', 'deviceInfo', 'data', 'settings', 'metadata'],
  ]);
  expect(payload.data).toEqual(BackupService.exportAllData(RealmService.getRealm()));
  // The key `other` was stored as well and must not turn up.
  expect(payload.settings).toEqual({ '@quillora_backup_type': 'cloud' });
  expect(payload.metadata).toEqual({
    totalArticles: 4,
    totalTickets: 6,
    totalUtilisateurs: 0,
    totalPaiements: 5,
    totalSessionsCaisse: 0,
    totalSize: 0,
  });
  expect(result).toMatchObject({
    date: payload.date,
    metadata: payload.metadata,
    size: Buffer.byteLength(text),
  });

  // Names are written in lower case, and one without a schema gives an empty list.
  const small = await BackupService.createBackup({ tables: ['TVA', 'Nothing'], includeMetadata: false });
  expectSuccess(small);
  expect(JSON.parse(readFileSync(small.filepath, 'utf8'))).toMatchObject({
    data: { tva: [], nothing: [] },
    metadata: null,
  });
});

test('a sale that is stored while a backup is written is in there whole or not at all', async () => {
  // One payment and two lines for each sale: a backup that cut a sale in half would upset these
  // proportions.
  const sale = { lignes: [{ article: 'a' }, { article: 'b' }], paiements: [{ montant: 5 }] };
  const before = 3000;
  const ticket = {
    numero: '1',
    dateCreation: new Date(),
    statut: 'finalise',
    totalHT: 1,
    totalTVA: 0,
    totalTTC: 1,
  };
  const realm = RealmService.getRealm();
  realm.write(() => {
    // Many tickets make the writing last long enough for sales to fall into it.
    for (let i = 0; i < before; i++) realm.create('Ticket', { id: `${i}`, ...ticket });
  });
  // Not awaited, as the loop below has to sell while this runs.
  const writing = BackupService.createBackup();
  let isWritten = false;
  void writing.then(() => {
    isWritten = true;
  });
  let during = 0;
  for (; !isWritten; during++) {
    sellVente(sale);
    // Gives the writing its turn; without it the loop would never see `isWritten` change.
    await new Promise((next) => setTimeout(next));
  }
  const result = await writing;
  expectSuccess(result);
  const { data } = JSON.parse(readFileSync(result.filepath, 'utf8'));
  // Shows that the two really overlapped, or the checks after it would prove little.
  expect(during).toBeGreaterThan(10);
  const sold = data.ticket.length - before;
  // Some of the sales came too late to be in the backup. Those that are in it must be complete: 4
  // tickets more would mean 8 lines and 4 payments.
  expect(sold).toBeLessThan(during);
  expect([data.ligneticket.length, data.paiementticket.length]).toEqual([2 * sold, sold]);
});

test('the seven newest stay once a new one is whole; a backup that fails takes none away', async () => {
  mkdirSync(folder(), { recursive: true });
  // From the 9th down to the 2nd of January, so `old[0]` is the newest.
  const old = Array.from({ length: 8 }, (_, day) => backupName(new Date(2024, 0, 9 - day)));
  // The notes have the prefix and the ending of a backup but no time, so they count as the oldest.
  // The other file isn't taken for a backup.
  for (const name of [...old, 'quillora-backup-notes.json', 'other.json'])
    writeFileSync(join(folder(), name), '{}');

  const error = expectConsole('Erreur lors de la création de la sauvegarde');
  const file = new Database(join(register.folder, 'register.db'));
  // A second connection takes a table away, so that reading the records fails in the middle of a
  // backup.
  file.exec('ALTER TABLE "Remise" RENAME TO "Gone"');
  expect(await BackupService.createBackup()).toMatchObject({
    success: false,
    error: expect.stringContaining('Remise'),
  });
  expect(error).toHaveLength(1);
  // The eight backups and the two other files: nothing was cleared, and no part of the failed
  // backup stayed behind.
  expect(readdirSync(folder())).toHaveLength(10);

  file.exec('ALTER TABLE "Gone" RENAME TO "Remise"');
  file.close();
  const result = await BackupService.createBackup();
  expectSuccess(result);
  // The new one and the six newest old ones make seven. The two oldest and the notes are gone.
  expect(readdirSync(folder()).sort()).toEqual(['other.json', ...old.slice(0, 6), result.filename].sort());
  expect((await BackupService.listBackups()).at(0)).toMatchObject({ filename: result.filename });
});

test.each([
  ['makes room with the oldest ones', 3, true, [0, 1]],
  ['says so when even that is not enough, and leaves the newest', 1, false, [0]],
])('on a full disk a backup %s', async (_, room, success, left) => {
  expectConsole('Plus de place', 'Erreur lors de la création de la sauvegarde');
  mkdirSync(folder(), { recursive: true });
  const old = Array.from({ length: 4 }, (_, day) => backupName(new Date(2024, 0, 9 - day)));
  for (const name of old) writeFileSync(join(folder(), name), '{}');
  // Bound before the spy takes its place, or the mock would call itself.
  const write = platform.files.writeRecords.bind(platform.files);
  vi.spyOn(platform.files, 'writeRecords').mockImplementation(async (path, parts) => {
    // Full for as long as the folder holds `room` files. With room for 3, four files shrink to two
    // and the third try succeeds. With room for 1, they shrink to one, which is the newest and
    // stays, so the error comes out.
    if (readdirSync(folder()).length >= room) throw new Error('ENOSPC: no space left on device, write');
    return write(path, parts);
  });
  const result = await BackupService.createBackup();
  expect(result).toMatchObject(
    success ? { success } : { success, error: "Il n'y a plus assez de place sur l'unité choisie." },
  );
  const made = result.success ? [result.filename] : [];
  expect(readdirSync(folder()).sort()).toEqual([...left.map((at) => old[at]), ...made].sort());
});

test('a backup goes to the chosen stick, and never to where an unplugged one was', async () => {
  expectConsole(
    'Dossier de sauvegarde non accessible en écriture',
    'Dossier de sauvegardes illisible',
    'Erreur lors de la suppression',
  );
  const stick = addVolume();
  const found = await BackupService.detectUSBVolumes();
  expect(found).toEqual([
    { path: platform.files.external, name: 'Stockage interne', writable: true },
    { path: stick, name: 'Clé', writable: true },
  ]);
  BackupService.setBackupVolumePath(stick);
  // What a stick holds that was pulled while a backup was written.
  mkdirSync(join(stick, 'backups'));
  const unfinished = join(stick, 'backups', `x.json.${crypto.randomUUID()}.unfinished`);
  writeFileSync(unfinished, '');
  // Dates the leftover to 1970, so that it can't pass for a file that is still being written.
  utimesSync(unfinished, 0, 0);
  const onStick = await BackupService.createBackup();
  expectSuccess(onStick);
  expect(onStick).toMatchObject({ directory: join(stick, 'backups'), usedInternalFallback: false });
  // The leftover lacks the name of a backup and isn't listed.
  expect(await BackupService.listBackups(stick)).toHaveLength(1);

  // The volume is gone from the list while its folder is still on the disk, so a careless write or
  // deletion there would work and be noticed.
  volumes = [];
  expect(await BackupService.deleteBackup(onStick.filepath)).toEqual({
    success: false,
    error: "Ce fichier n'existe plus.",
  });
  const fallback = await BackupService.createBackup();
  expect(fallback).toMatchObject({
    directory: folder(),
    requestedDirectory: join(stick, 'backups'),
    usedInternalFallback: true,
  });
  // The stick is still the chosen volume, so neither its old backup nor the new one in the
  // internal storage is listed.
  expect(await BackupService.listBackups()).toEqual([]);
  // The finished backup alone: it outlived the deletion, nothing was added, and the leftover has
  // been cleared.
  expect(readdirSync(join(stick, 'backups'))).toHaveLength(1);
});

test('a stick that another register looks at in the same moment can be written all the same', async () => {
  const remove = platform.files.delete;
  // The file is already gone when the real deletion runs, once, as if someone else had been
  // quicker.
  vi.spyOn(platform.files, 'delete').mockImplementationOnce((path) => {
    rmSync(path);
    return remove(path);
  });
  expect(await BackupService.ensureWritableDirectory(folder())).toBe(true);
});

test('a volume of which only the register’s own folder can be written is used there', async () => {
  expectConsole('Sauvegarde dans');
  const own = temporaryFolder();
  // Nothing can be made below a file.
  const path = join(temporaryFolder(), 'card');
  // A file in the place of the volume makes every attempt to create a folder in it fail.
  writeFileSync(path, '');
  volumes = [{ path, label: null, ownFolder: own }];
  const [, volume] = await BackupService.detectUSBVolumes();
  // Without a label, the last part of the path gives the name, and `path` is the folder that can
  // be written.
  expect(volume).toEqual({ path: own, name: 'card', writable: true });
  BackupService.setCustomBackupPath(path);
  expect(await BackupService.createBackup()).toMatchObject({
    directory: join(own, 'backups'),
    usedVolumeAppDirectory: true,
  });
  // The register's own folder on the volume was enough, so the internal storage wasn't used.
  expect(existsSync(folder())).toBe(false);
});
