/*
 * Checks the journal of the payment terminals against a fresh database for each test, from writing
 * entries to exporting and purging them. Exports write real files, which the tests read back,
 * while sharing is replaced by a function that collects what it is given. The clock is set by hand
 * where the text of an entry or the name of a file depends on it.
 */
import { readFile } from 'node:fs/promises';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { playWorldlineTerminal } from '../../fakes/worldline_terminal/playWorldlineTerminal';
import { RealmService } from '../data/RealmService';
import { platform, providePlatform } from '../platform/platform';
import type { SharedFile } from '../platform/Share';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { TpeLogService } from './TpeLogService';

let register: TestRegister;
let shared: SharedFile[];
beforeEach(async () => {
  register = await freshRegister();
  shared = [];
  providePlatform({ ...platform, share: async (file) => void shared.push(file) });
});
afterEach(async () => {
  vi.useRealTimers();
  await register.close();
});

/**
 * Only `Date` is faked, so the timers that reading and writing files may need still run.
 */
function at(moment: string): void {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(moment) });
}

test('the journal of a period becomes a file that is shared', async () => {
  expectConsole('TpeLogService: Erreur export logs applicatifs');
  at('2025-03-13T23:00:00');
  TpeLogService.info('autoConnect', 'the day before');
  at('2025-03-14T09:05:07');
  TpeLogService.warn('NexiOPI:autoConnect', 'Tentative 1 échouée', { attempt: 1 });
  TpeLogService.info('commit', 'Commit réussi', 0);

  const path = await TpeLogService.exportAppLogs(new Date('2025-03-14T00:00'), new Date('2025-03-15T00:00'));

  // The name carries UTC but the clock was set in local time, so day and hour are left open;
  // minutes and seconds hold in zones with whole-hour offsets.
  expect(path).toMatch(/\/Quillora\/logs-tpe-app-2025-03-1\dT\d\d-05-07\.txt$/);
  expect(shared).toEqual([{ title: 'Logs TPE applicatifs', path }]);
  // Both entries have the same millisecond, and the later one still comes first. The detail 0 is
  // falsy and leaves no column, and an action longer than 12 characters is not cut.
  expect((await readFile(path, 'utf8')).split('\n')).toEqual([
    '=== LOGS TPE APPLICATIFS ===',
    'Période : 14.03.2025 - 15.03.2025',
    'Nombre de logs : 2',
    '─'.repeat(60),
    '',
    '[14.03.2025 09:05:07] INFO  | commit       | Commit réussi',
    '[14.03.2025 09:05:07] WARN  | NexiOPI:autoConnect | Tentative 1 échouée | {"attempt":1}',
  ]);
  await expect(TpeLogService.exportAppLogs(new Date(0), new Date(1))).rejects.toThrow(
    'Aucun log à exporter pour cette période.',
  );
  // With a start but no end the period is ignored, so the entry of the day before counts too.
  expect(TpeLogService.getLogs(new Date())).toHaveLength(3);
});

test("the log files of the terminal's SDK go into one, also when one can't be read", async () => {
  expectConsole('TpeLogService: Erreur export logs natifs');
  await expect(TpeLogService.exportNativeLogs()).rejects.toThrow('Module WorldlineTim non disponible.');
  const path = `${platform.files.documents}/tim.log`;
  await platform.files.write(path, 'connecté');
  platform.worldlineTim = {
    ...playWorldlineTerminal().sdk,
    // 1536 bytes are shown as 1.5 KB. The second path doesn't exist, so its block must hold the
    // reading error instead of stopping the export.
    getLogFiles: async () => [
      { name: 'tim.log', size: 1536, source: 'sdk', path },
      { name: 'gone.log', size: 0, source: 'terminal', path: `${path}.gone` },
    ],
  };

  const text = await readFile(await TpeLogService.exportNativeLogs(), 'utf8');
  expect(text).toContain('Nombre de fichiers : 2');
  expect(text).toMatch(/\ntim\.log \(1\.5 KB\) \[sdk\]\n─+\nconnecté\n\n/);
  expect(text).toMatch(/\ngone\.log \(0 B\) \[terminal\]\n─+\n\[Erreur de lecture : .+\]\n$/);
});

// Two messages are expected for three calls: the purge sees that the database isn't ready and
// answers 0 without a warning.
test('a step that comes while the database is closed is left out, and disturbs nobody', () => {
  expectConsole('TpeLogService: Erreur écriture log', 'TpeLogService: Erreur lecture logs');
  RealmService.close();
  TpeLogService.info('commit', 'nowhere');
  expect(TpeLogService.getLogs()).toEqual([]);
  expect(TpeLogService.purgeOldLogs()).toBe(0);
});

test('entries are purged by their age', () => {
  const realm = RealmService.getRealm();
  realm.write(() => {
    // The default limit is 90 days, so 89 stays while 91 and 200 go. A whole day on either side
    // keeps a change to summer time from mattering.
    for (const days of [89, 91, 200]) {
      const timestamp = new Date(Date.now() - days * 24 * 60 * 60 * 1000);
      const entry = { level: 'info', source: 'tim', action: 'connect', message: '' };
      realm.create('TpeLog', { id: `${days}`, timestamp, ...entry });
    }
  });
  expect(TpeLogService.purgeOldLogs()).toBe(2);
  expect(TpeLogService.purgeOldLogs()).toBe(0);
  expect(realm.find('TpeLog', '89')).not.toBeNull();
});
