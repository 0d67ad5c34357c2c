/*
 * Checks what reaches the cloud and what comes back, against a fake cloud service that is started
 * for each test and records its uploads. Each test begins with a fresh register set to cloud
 * backup with a password; sales are made and sent, and then the ids in the uploads are compared
 * with the tickets and their export marks. The fake can refuse a request, or run a step of the
 * test before it answers, which is how failures and overlaps are staged.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startCloudBackup } from '../../fakes/cloud_backup/startCloudBackup';
import { RealmService } from '../data/RealmService';
import { platform } from '../platform/platform';
import { addArticle } from '../testing/addArticle';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { sellVente } from '../testing/sellVente';
import { writeSettings } from '../testing/writeSettings';
import { ticketEvents } from '../tickets/ticketEvents';
import { BackupService } from './BackupService';
import { BackupSyncService } from './BackupSyncService';

expectConsole('❌ Erreur sync incrémentale');

let register: TestRegister;
let cloud: Awaited<ReturnType<typeof startCloudBackup>>;
beforeEach(async () => {
  register = await freshRegister();
  cloud = await startCloudBackup({ key: 'k' });
  Object.assign(platform, { settings: { cloudBackupAddress: cloud.address, cloudBackupKey: 'k' } });
  await BackupSyncService.setBackupType('cloud');
  // The spaces are meant: the first upload is expected to carry 'pw' without them.
  await BackupSyncService.setCloudPassword(' pw ');
});
afterEach(async () => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  await cloud.close();
  await register.close();
});

/**
 * With codecaisse 0 termine becomes 0 too, which makes a sale that is still being served.
 */
const sell = (codecaisse = 3) =>
  sellVente({ codecaisse, termine: codecaisse && 1, paiements: [{ montant: 5 }] });
const find = (id: string) => RealmService.getRealm().find('Ticket', id)!;
const sentIds = () => cloud.uploads.map(({ backup_data }) => backup_data.data.ticket?.map(({ id }) => id));

test('a burst of sales leaves in one request a moment after the last, and a cancelled one goes again', async () => {
  const ids = [sell(), sell(), sell()];
  const pending = sell(0);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  for (let i = 0; i < 10; i++) {
    ticketEvents.emit('unsaved');
    vi.advanceTimersByTime(200);
  }
  // Each of the ten events restarts the 2500 ms pause. The loop ended 200 ms after the last one,
  // and 200 + 2299 = 2499 is one short, so nothing may have been sent although 4299 ms have passed
  // since the first.
  vi.advanceTimersByTime(2299);
  vi.useRealTimers();
  // Gives a request sent too early real time to arrive; without it the empty list would prove
  // little.
  await new Promise((next) => setTimeout(next, 50));
  expect(cloud.uploads).toEqual([]);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  ticketEvents.emit('unsaved');
  vi.advanceTimersByTime(2500);
  vi.useRealTimers();
  await vi.waitFor(() => expect(find(ids[2]!).exporte).toBe(true));

  expect(sentIds()).toEqual([ids]);
  const [upload] = cloud.uploads;
  expect(Object.keys(upload!)).toEqual([
    'device_code',
    'backup_data',
    'timestamp',
    'incremental',
    'password',
  ]);
  expect(upload).toMatchObject({
    password: 'pw',
    backup_data: { metadata: { incremental: true, totalTickets: 3 } },
  });
  expect(new Set(ids.map((id) => Number(find(id).dateExport))).size).toBe(1);
  expect(find(pending).exporte).toBe(false);

  const realm = RealmService.getRealm();
  // Cancelling is staged by hand: the export mark is cleared along with it, which makes the ticket
  // unsent again.
  realm.write(() => Object.assign(find(ids[1]!), { annule: true, exporte: false, dateExport: null }));
  cloud.refusal = { status: 500, body: 'boom' };
  const error = expectConsole('HTTP 500: boom');
  await expect(BackupSyncService.syncIncremental()).rejects.toThrow('HTTP 500: boom');
  expect(error).toHaveLength(1);
  expect(sentIds()[1]).toEqual([ids[1]]);
  // The refused upload did reach the service, yet without its confirmation the ticket has to stay
  // unsent.
  expect(find(ids[1]!).exporte).toBe(false);
});

test('years of sales leave in several requests, each once; one changed under way goes again', async () => {
  const realm = RealmService.getRealm();
  const ticket = { numero: '1', dateCreation: new Date(), statut: 'x', totalHT: 1, totalTVA: 0, totalTTC: 1 };
  realm.write(() => {
    for (let i = 0; i < 1100; i++) realm.create('Ticket', { id: `${i}`, codecaisse: 1, ...ticket });
  });
  // Both changes happen while a request is on its way. Ticket 7 is cancelled after it was sent and
  // must go again; ticket 600 only gets a print count, which is no reason to send it twice.
  cloud.beforeAnswer = () => {
    if (cloud.uploads.length === 1) realm.write(() => Object.assign(find('7'), { annule: true }));
    if (cloud.uploads.length === 2)
      realm.write(() => Object.assign(find('600'), { compteurImpressionsTicket: 2 }));
  };
  // Started together, the two calls must not send the same tickets twice: the first takes all
  // 1100, as 500 + 500 + 100, and the second finds only ticket 7.
  const [first, second] = await Promise.all([
    BackupSyncService.syncIncremental(),
    BackupSyncService.syncIncremental(),
  ]);
  expect([first.ticketsCount, second.ticketsCount]).toEqual([1100, 1]);
  expect(sentIds().map((ids) => ids!.length)).toEqual([500, 500, 100, 1]);
  expect(sentIds()[3]).toEqual(['7']);
  expect(await BackupSyncService.syncIncremental()).toMatchObject({ synced: false, ticketsCount: 0 });
});

test('a stolen register comes back from the cloud with its later sales', async () => {
  expectConsole('This operation was aborted');
  addArticle('café', 4);
  writeSettings({ nom_entreprise: 'Café du Port «Müller»' });
  sell();
  expect(await BackupSyncService.syncFullBackup()).toMatchObject({
    success: true,
    backup_id: 1,
    fullBackup: true,
  });
  const [{ backup_data, ...upload }] = cloud.uploads as [(typeof cloud.uploads)[number]];
  expect(Object.keys(upload)).toEqual(['device_code', 'timestamp', 'password']);
  expect(backup_data.deviceInfo).toEqual({
    platform: 'android',
    version: platform.information.osVersion,
    name: 'Café du Port «Müller»',
  });
  // Sold after the whole backup, so it reaches the cloud only by the incremental upload; finding
  // it after the restore shows that both are put together.
  const later = sell();
  await BackupSyncService.syncIncremental();
  const code = await BackupSyncService.getDeviceCode();

  await register.close();
  register = await freshRegister();
  Object.assign(platform, { settings: { cloudBackupAddress: cloud.address, cloudBackupKey: 'k' } });
  const refused = BackupSyncService.getBackupFromCloud(code, '');
  await expect(refused).rejects.toMatchObject({ status: 401, requiresPassword: true });
  await expect(BackupSyncService.getBackupFromCloud('?', '')).rejects.toMatchObject({ status: 404 });
  const givenUp = BackupSyncService.getBackupFromCloud(code, 'pw', true, AbortSignal.abort());
  await expect(givenUp).rejects.toThrow();
  const unwanted = await BackupSyncService.getBackupFromCloud(code, 'pw');
  // A restore that was given up must leave no trace: no article in the register and no file in the
  // caches.
  const options = { clearExisting: true, signal: AbortSignal.abort() };
  expect(await BackupService.restoreBackupFromData(unwanted.backup_data, options)).toMatchObject({
    success: false,
  });
  expect(RealmService.getRealm().all('Article').exists()).toBe(false);
  expect(await platform.files.list(platform.files.caches)).toEqual([]);
  const answer = await BackupSyncService.getBackupFromCloud(code, 'pw');
  expect(answer).toMatchObject({ success: true, device_code: code });
  const result = await BackupService.restoreBackupFromData(answer.backup_data, { clearExisting: true });
  expect(result).toMatchObject({ success: true, missing: {} });
  expect([RealmService.getRealm().all('Ticket').count(), find(later).paiements.length]).toEqual([2, 1]);
  expect(RealmService.getRealm().find('Article', 'café')?.prix).toBe(4);
  expect(await platform.files.list(platform.files.caches)).toEqual([]);
  await BackupSyncService.setDeviceCode(` ${code} `);
  expect(await BackupSyncService.getDeviceCode()).toBe(code);
});

test('nothing leaves without a password, or to an address where others could read it', async () => {
  sell();
  await BackupSyncService.setBackupType('local');
  // Switching to local forgets the password, so turning the cloud on again isn't enough to send.
  expect(await BackupSyncService.getCloudPassword()).toBeNull();
  await expect(BackupSyncService.syncConfigOnly()).rejects.toThrow('désactivé');
  await BackupSyncService.setBackupType('cloud');
  await expect(BackupSyncService.syncIncremental()).rejects.toThrow('mot de passe');
  await BackupSyncService.setCloudPassword('pw');
  // Mode and password are right by now, so the plain http address is what stops the upload.
  Object.assign(platform, { settings: { cloudBackupAddress: 'http://cloud.example' } });
  await expect(BackupSyncService.syncIncremental()).rejects.toThrow('https:');
  expect(cloud.uploads).toEqual([]);
});

test('after a backup the sales and the configuration follow, or the whole file when the sales can’t leave', async () => {
  expectConsole(
    'Synchronisation cloud après sauvegarde: Sync failed',
    'Envoi des tickets impossible, envoi de la sauvegarde entière: HTTP 500',
  );
  sell();
  const backup = await BackupService.createBackup();
  const after = (options?: object) => BackupSyncService.autoSyncAfterBackup(backup, options);
  // A status of 200 is still a failure when the body says so. With fullSync no whole file is tried
  // in its place.
  cloud.refusal = { status: 200, body: '{"success": false}' };
  expect(await after({ fullSync: true })).toEqual({ success: true, synced: false, error: 'Sync failed' });
  // This refusal meets the tickets; the whole file sent after it gets through, and so the result
  // counts as synced.
  cloud.refusal = { status: 500, body: '' };
  expect(await after()).toMatchObject({ synced: true, incremental: false });
  expect(cloud.uploads.at(-1)!.backup_data.data.ticket).toHaveLength(1);
  expect(await after({ fullSync: true })).toMatchObject({ synced: true, fullSync: true });
  expect(cloud.uploads.at(-1)).toMatchObject({ config_only: true });
});

test('the tickets of some days can be sent again, those being served excepted', async () => {
  const sellAt = (date: string, codecaisse = 3) => sellVente({ codecaisse, dateCreation: new Date(date) });
  // The outer two lie a millisecond beyond the three days, the inner two on their first and last
  // millisecond.
  const dates = [
    '2024-02-29T23:59:59.999',
    '2024-03-01T00:00',
    '2024-03-03T23:59:59.999',
    '2024-03-04T00:00',
  ];
  const ids = dates.map((date) => sellAt(date));
  sellAt('2024-03-02T12:00', 0);
  await BackupSyncService.syncIncremental();
  // The hours of the two dates don't matter: from 15:00 on the first day to 08:00 on the third
  // still covers both days whole, and the sale still open between them isn't counted.
  expect(
    BackupSyncService.markTicketsForResync(new Date('2024-03-01T15:00'), new Date('2024-03-03T08:00')),
  ).toBe(2);
  await BackupSyncService.syncIncremental();
  expect(sentIds()[1]).toEqual([ids[1], ids[2]]);
});
