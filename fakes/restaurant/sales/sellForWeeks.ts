import { AccountingDateService } from '../../../src/data/dates/AccountingDateService';
import { RealmService } from '../../../src/data/RealmService';
import { chance } from './chance';
import { findOrders } from './fillCart';
import { leaveTablesOpen } from './leaveTablesOpen';
import { sellForADay } from './sellForADay';

/**
 * Sells until now as the restaurant does, closed on Mondays; some tables are still open. A day that has just begun
 * has its sales too, so that there is always something to look at.
 */
export async function sellForWeeks(weeks: number, now = new Date()): Promise<void> {
  const luck = chance(weeks);
  const find = findOrders();
  const today = AccountingDateService.getAccountingDate(now);
  for (let ago = weeks * 7; ago >= 0; ago--) {
    const day = new Date(today);
    day.setDate(day.getDate() - ago);
    if (ago > 0 && day.getDay() === 1) continue;
    await sellForADay(day, { find, luck, until: ago === 0 ? now : null });
  }
  const realm = RealmService.getRealm();
  realm.write(() => leaveTablesOpen(realm, now, { find, luck }));
}
