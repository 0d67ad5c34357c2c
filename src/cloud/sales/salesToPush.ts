import { RealmService } from '../../data/RealmService';
import { both, isNot, oneOf } from '../../data/store/conditions';
import { formerNumeros, ownCode } from './ownSales';

/** The ids of this register's sales that the back office lacks, or of all of them, the oldest first. */
export function salesToPush(includesPushed = false): string[] {
  const tickets = RealmService.getReadable()
    .all('Ticket')
    .where(includesPushed ? {} : { sorvakSalePushedAt: null });
  const code = ownCode();
  const sales = code
    ? tickets.whereAny([{ codecaisse: code }, { numero: oneOf(formerNumeros(tickets)) }])
    : tickets.where({ codecaisse: both(isNot(0), isNot(null)) });
  return Array.from(sales.sortBy('dateCreation'), ({ id }) => id);
}
