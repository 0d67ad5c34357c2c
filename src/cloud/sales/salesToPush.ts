import { RealmService } from '../../data/RealmService';
import { both, isNot, oneOf } from '../../data/store/conditions';
import { formerNumeros, ownCode } from './ownSales';

/** The ids of this register's sales that the back office lacks, or of all of them, the oldest first. */
export async function salesToPush(includesPushed = false): Promise<string[]> {
  const all = RealmService.getReadable().all('Ticket');
  const wanted = includesPushed ? {} : { sorvakSalePushedAt: null };
  const code = ownCode();
  const sales = code
    ? all.whereAny([
        { ...wanted, codecaisse: code },
        { ...wanted, numero: oneOf(formerNumeros(all.where(wanted))) },
      ])
    : all.where({ ...wanted, codecaisse: both(isNot(0), isNot(null)) });
  return sales.sortBy('dateCreation').ids();
}
