import { RealmService } from '../../data/RealmService';
import { oneOf } from '../../data/store/conditions';
import { codeCaisse } from '../../tickets/codeCaisse';
import { formerNumeros } from './formerNumeros';

/** The ids of this register's sales that the back office lacks, or of all of them, the oldest first. */
export async function salesToPush(includesPushed = false): Promise<string[]> {
  const all = RealmService.getReadable().all('Ticket');
  const wanted = includesPushed ? {} : { sorvakSalePushedAt: null };
  const sales = all.whereAny([
    { ...wanted, codecaisse: codeCaisse() },
    { ...wanted, numero: oneOf(formerNumeros(all.where(wanted))) },
  ]);
  return sales.sortBy('dateCreation').ids();
}
