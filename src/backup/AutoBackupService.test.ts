/*
 * Runs the automatic backup on a fresh register that holds one sale, writes real files and reads
 * the stored keys back. The tests make a backup due or not due by moving or removing the stored
 * date of the last one, since the clock itself stays real. The schedule and the mocks belong to
 * the whole module, so they are taken down after each test, before the register closes.
 */
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DataService } from '../data/DataService';
import { platform } from '../platform/platform';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { sellVente } from '../testing/sellVente';
import { AutoBackupService } from './AutoBackupService';
import { BackupService } from './BackupService';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  sellVente({});
});
afterEach(async () => {
  AutoBackupService.stop();
  vi.useRealTimers();
  vi.restoreAllMocks();
  await register.close();
});

const backups = async () => (await BackupService.listBackups()).length;
const switchOn = () => platform.keyValue.set('@quillora_auto_backup_enabled', 'true');
const lastBackup = (hoursAgo: number) =>
  AutoBackupService.setLastBackupDate(new Date(Date.now() - hoursAgo * 3_600_000));

test('switched on it backs up at once, then every half an hour if it is time and the register is in front', async () => {
  // Only the interval is faked: Date stays real, so advancing half an hour fires the check without
  // bringing the next backup any nearer.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const looked = vi.spyOn(AutoBackupService, 'performAutoBackup');
  const look = async () => {
    // Cleared first, so that results[0] is the check fired by this half hour; the spy still calls
    // the real method, and its value is the promise of the backup.
    looked.mockClear();
    vi.advanceTimersByTime(30 * 60_000);
    return looked.mock.results.length > 0 ? (await looked.mock.results[0]!.value).success : 'none';
  };
  await AutoBackupService.setEnabled(true);
  expect((await looked.mock.results[0]!.value).usedInternalFallback).toBe(false);
  expect(await backups()).toBe(1);
  // The backup just made leaves about 24 hours, so this look is skipped, and a skipped look has
  // success false.
  expect(await look()).toBe(false);
  await lastBackup(24);
  const { foreground } = platform;
  // Out of the foreground the timer still fires, but checkAndBackup returns before
  // performAutoBackup, hence 'none'.
  Object.assign(platform, { foreground: { ...foreground, isActive: false } });
  expect(await look()).toBe('none');
  Object.assign(platform, { foreground });
  expect(await look()).toBe(true);
  await AutoBackupService.setEnabled(false);
  expect(await look()).toBe('none');
  expect(await backups()).toBe(2);
});

// 24 - 23.95 leaves 0.05 hours, within the 0.1 that counts as due, while 23.5 leaves 0.5. 'often'
// can't be parsed and falls back to 24, and a last backup 1000 hours ahead is taken as none at
// all.
test.each([
  ['24', 23.5, false],
  // The next look comes half an hour later.
  ['24', 23.95, true],
  [null, 24.1, true],
  // Neither may end the backups for good.
  ['often', 23, false],
  ['often', 24.1, true],
  ['24', -1000, true],
])('with an interval of %s hours, one %s hours after the last is due: %s', async (interval, hours, isDue) => {
  await switchOn();
  if (interval) await platform.keyValue.set('@quillora_auto_backup_interval', interval);
  await lastBackup(hours);
  expect(await AutoBackupService.shouldBackup()).toBe(isDue);
});

test('a register that was emptied keeps the backups that can bring it back', async () => {
  await switchOn();
  expect(await AutoBackupService.shouldBackup()).toBe(true);
  await DataService.resetAllData();
  expect(await AutoBackupService.shouldBackup()).toBe(false);
});

test('the time that is left and the smallest interval', async () => {
  await switchOn();
  await AutoBackupService.setInterval(0);
  expect(await AutoBackupService.getInterval()).toBe(1);
  await lastBackup(0.5);
  expect(await AutoBackupService.performAutoBackup()).toMatchObject({
    skipped: true,
    message: 'Prochaine sauvegarde dans 0.5h',
  });
});

test('a failure is told once, until a backup has worked again', async () => {
  expectConsole(
    'Dossier de sauvegarde non accessible en écriture',
    'Erreur lors de la création de la sauvegarde',
    '❌ Erreur lors de la sauvegarde automatique',
  );
  await switchOn();
  const told: string[] = [];
  const end = AutoBackupService.on('failed', ({ error }) => void told.push(error));
  const folder = join(platform.files.external, 'backups');
  const perform = async (isPossible: boolean) => {
    rmSync(folder, { recursive: true, force: true });
    // A plain file in the folder's place makes writing the backup fail.
    if (isPossible) mkdirSync(folder);
    else writeFileSync(folder, '');
    // Without a stored date each attempt is due, and none is merely skipped.
    await platform.keyValue.remove('@quillora_last_auto_backup');
    return (await AutoBackupService.performAutoBackup()).success;
  };
  expect([await perform(false), await perform(false), told.length]).toEqual([false, false, 1]);
  expect(await AutoBackupService.getLastBackupDate()).toBeNull();
  // The success in between lets the next failure be told again, which brings the count to 2.
  expect([await perform(true), await perform(false), told.length]).toEqual([true, false, 2]);
  end();
});

test('an automatic backup that missed its stick says so until one reaches it again', async () => {
  expectConsole(
    'Dossier de sauvegarde non accessible en écriture',
    'Sauvegarde automatique en mémoire interne',
  );
  await switchOn();
  BackupService.setBackupVolumePath('/media/stick');
  expect(await AutoBackupService.performAutoBackup()).toMatchObject({
    success: true,
    usedInternalFallback: true,
  });
  const requestedDirectory = '/media/stick/backups';
  expect(await AutoBackupService.getLastFallback()).toEqual({ date: expect.any(Date), requestedDirectory });
  BackupService.setBackupVolumePath(null);
  // Otherwise the second backup would not be due for another 24 hours, and the note would stay.
  await platform.keyValue.remove('@quillora_last_auto_backup');
  await AutoBackupService.performAutoBackup();
  expect(await AutoBackupService.getLastFallback()).toBeNull();
});
