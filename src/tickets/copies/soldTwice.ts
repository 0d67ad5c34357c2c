import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { RealmService } from '../../data/RealmService';
import type { SuiviTicket } from '../../data/records';
import { atLeast, contains } from '../../data/store/conditions';
import { readMemory } from './memory';

export type SoldTwice = {
  /** Of the sale that came second. */
  readonly id: string;
  readonly table: string | null;
  readonly numeros: readonly [string, string];
};

const MARK = '"formerId":';

/** The orders that two registers have sold today, each unheard by the other, and whose money wasn't given back yet. */
export function soldTwice(
  changed: readonly SuiviTicket[] = RealmService.getReadable()
    .all('SuiviTicket')
    .where({
      dateModification: atLeast(AccountingDateService.getAccountingPeriodStart()),
      contenu: contains(MARK),
    })
    .toArray(),
): SoldTwice[] {
  const realm = RealmService.getReadable();
  const today = AccountingDateService.getAccountingDate();
  return changed.flatMap(({ id, contenu }): SoldTwice[] => {
    if (!contenu.includes(MARK)) return [];
    const sales = [readMemory(realm, id).formerId ?? '', id].map((own) => realm.find('Ticket', own));
    const [first, second] = sales;
    if (!first || !second || first.termine !== 1 || first.annule || second.annule) return [];
    if (!sales.some((sale) => sale?.dateComptable && sale.dateComptable >= today)) return [];
    return [{ id, table: first.table ?? second.table, numeros: [first.numero, second.numero] }];
  });
}
