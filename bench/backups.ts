/*
 * Times the writing of a backup and its restoring on a register filled beforehand, and how far
 * each raises the peak memory of the process. The register is closed while fillDatabase writes
 * into its file through a connection of its own, and opened again afterwards. Sales go on while
 * the backup is written, and the time of each is kept, so that a backup that holds them up shows.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import Database from 'better-sqlite3';
import { BackupService } from '../src/backup/BackupService';
import { RealmService } from '../src/data/RealmService';
import { freshRegister } from '../src/testing/freshRegister';
import { fillDatabase } from './fillDatabase';
import { reportTimes } from './reportTimes';
import { sell } from './sell';

/** A backup of some years, written while somebody sells, and restored. `npm run bench -- 20000` takes fewer tickets. */
const TICKETS = Number(process.argv[2] ?? 200_000);

const seconds = (since: number) => (performance.now() - since) / 1000;
/** The most memory that this process has held, in megabytes. */
const peak = () => Number(/VmHWM:\s+(\d+)/.exec(readFileSync('/proc/self/status', 'utf8'))?.[1]) / 1000;

const register = await freshRegister();
RealmService.close();
const file = new Database(join(register.folder, 'register.db'));
fillDatabase(file, TICKETS);
file.close();
const realm = await RealmService.init();

const sales: number[] = [];
let before = peak();
let start = performance.now();
let isWritten = false;
const writing = BackupService.createBackup().finally(() => {
  isWritten = true;
});
// The pause hands the event loop back to the backup. Without an await here neither the backup nor
// the callback that sets isWritten could run, and the loop would not end.
while (!isWritten) {
  const sale = performance.now();
  sell(realm);
  sales.push(seconds(sale));
  await pause(50);
}
const backup = await writing;
if (!backup.success) throw new Error(backup.error);
reportTimes(`write a backup of ${(backup.size / 1e6).toFixed(0)} MB`, [seconds(start)]);
reportTimes('  a sale meanwhile', sales);
console.log(`  memory: ${(peak() - before).toFixed(0)} MB more`);

// A peak does not fall again, so the restore is charged just for what goes beyond the highest
// point so far: 900 MB before and 950 MB after print as 50 MB more.
before = peak();
start = performance.now();
const restored = await BackupService.restoreBackup(backup.filepath, { clearExisting: true });
if (!restored.success) throw new Error(restored.error);
reportTimes('restore it (aim: 3 minutes)', [seconds(start)]);
console.log(`  memory: ${(peak() - before).toFixed(0)} MB more`);
await register.close();
