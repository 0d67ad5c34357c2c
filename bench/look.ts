import { readUses } from '../src/app/reports/readUses';
import { BackupService } from '../src/backup/BackupService';
import { salesToPush } from '../src/cloud/sales/salesToPush';
import { RealmService } from '../src/data/RealmService';
import { writeSetting } from '../src/data/writeSetting';
import { searchJournal } from '../src/journal/list/readJournal';
import { DashboardService } from '../src/reports/DashboardService';
import { ReportsService } from '../src/reports/ReportsService';
import { deleteAllSales } from '../src/system_settings/reset/deleteAllSales';

let backup = '';

const [startDate, endDate] = [new Date(2024, 0, 1), new Date(2024, 11, 31, 23, 59, 59, 999)];
/** What somebody may ask of a register that has sold for years, in the order of the printout. */
const questions = {
  async reports() {
    readUses();
    await DashboardService.getComparativeStats();
    await DashboardService.getTopArticles(5);
  },
  async search() {
    for await (const found of searchJournal({ startDate, endDate, text: 'nobody' }, []))
      if (found.length > 0) throw new Error('Nobody has sold something');
  },
  /** As after its first pairing. */
  async sales() {
    const realm = RealmService.getRealm();
    realm.write(() => writeSetting(realm, 'code_caisse', '1'));
    if ((await salesToPush()).length === 0) throw new Error('There was nothing to send');
  },
  async year() {
    const { summary } = await ReportsService.getSalesReport(startDate, endDate);
    if (summary.totalTickets === 0) throw new Error('There were no sales');
  },
  async backup() {
    const written = await BackupService.createBackup();
    if (!written.success) throw new Error(written.error);
    backup = written.filepath;
  },
  async restore() {
    const restored = await BackupService.restoreBackup(backup, { clearExisting: true });
    if (!restored.success) throw new Error(restored.error);
  },
  async deletion() {
    if (!(await deleteAllSales())) throw new Error('The sales are the back office’s');
  },
};

export type Question = keyof typeof questions;

/** How long one of them takes, and how long a tap may have to wait meanwhile, in seconds. */
export async function look(question: Question): Promise<{ whole: number; longest: number }> {
  const start = performance.now();
  let isRunning = true;
  const done = questions[question]().finally(() => {
    isRunning = false;
  });
  let [last, longest] = [start, 0];
  // One for all turns: what a new one each time leaves behind would hold up the page by itself.
  const { port1, port2 } = new MessageChannel();
  do {
    await new Promise((resolve) => {
      port1.onmessage = resolve;
      port2.postMessage(null);
    });
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
  } while (isRunning);
  port1.close();
  await done;
  return { whole: (performance.now() - start) / 1000, longest: longest / 1000 };
}
