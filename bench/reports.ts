/*
 * Fills a register in a temporary folder and times the closing figures of one day and of thirty.
 * `journal` starts the figures without awaiting them and sets timers meanwhile, so one run gives
 * two results: how long the report takes, and how long the event loop keeps a sale waiting. The
 * platform is provided before `RealmService` opens, and the file is filled while that is closed.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import Database from 'better-sqlite3';
import { createDevice } from '../device/createDevice';
import { AccountingDateService } from '../src/data/dates/AccountingDateService';
import { RealmService } from '../src/data/RealmService';
import { providePlatform } from '../src/platform/platform';
import { DashboardService } from '../src/reports/DashboardService';
import { fillDatabase, TICKETS_A_DAY } from './fillDatabase';
import { reportTimes } from './reportTimes';

/** How long closing journals take, and how long they keep a sale waiting meanwhile. */
const ROUNDS = 9;

const folder = mkdtempSync(join(tmpdir(), 'bench-'));
const device = await createDevice({ dataFolder: folder });
providePlatform(device.platform);
await RealmService.init();
RealmService.close();
const file = new Database(join(folder, 'register.db'));
fillDatabase(file, Number(process.argv[2] ?? 200_000));
file.close();
await RealmService.init();

async function journal(name: string, days: number): Promise<void> {
  const times: number[] = [];
  const waits: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    // Another period each time: nothing of it has been read before.
    const first = new Date(2023, 0, 2 + (round % 2) * days + round, 12);
    const last = new Date(first);
    // Both ends count: with one day `last` equals `first`, and 30 days from 2 January end on the
    // 31st.
    last.setDate(first.getDate() + days - 1);
    const { getAccountingPeriodStart, getAccountingPeriodEnd } = AccountingDateService;
    const start = performance.now();
    const report = DashboardService.getClosingFigures(
      getAccountingPeriodStart(first),
      getAccountingPeriodEnd(last),
    );
    let isRunning = true;
    const done = report.then(() => {
      isRunning = false;
      times.push((performance.now() - start) / 1000);
    });
    // Goes round at least once, because the `then` above can't run before the first await; so each
    // round adds to `waits`.
    while (isRunning) {
      const before = performance.now();
      await setTimeout(0);
      waits.push((performance.now() - before) / 1000);
    }
    await done;
    const { stats } = await report;
    // The filled sales must cover the whole period, or this throws: a time for fewer tickets would
    // not be comparable.
    if (stats.totalTickets !== days * TICKETS_A_DAY)
      throw new Error(`${stats.totalTickets} tickets in ${days} days`);
  }
  reportTimes(name, times);
  reportTimes('  what a sale waits for it (aim: 12 ms)', waits);
}

await journal('closing journal of a day (aim: 50 ms)', 1);
await journal('of 30 days with 9,000 tickets (aim: 1 s)', 30);
// The folder goes last, after the database and the device have let go of it.
RealmService.close();
await device.stop();
rmSync(folder, { recursive: true });
