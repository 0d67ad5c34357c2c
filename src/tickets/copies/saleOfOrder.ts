import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { atLeast, contains } from '../../data/store/conditions';
import { estVente } from '../estVente';
import { nameOfSale } from './isSameSale';
import { EMPTY, type OrderCopy } from './joinCopies';
import { orderIdOf } from './memory';
import { salesIn } from './uses';

/**
 * The last sale by which this order was paid today since it was `shown`, whole or in parts; null for one that was moved or
 * deleted.
 */
export function saleOfOrder(ticketId: string, shown: OrderCopy = EMPTY): Ticket | null {
  const realm = RealmService.getReadable();
  const orderId = orderIdOf(realm, ticketId);
  const parts = realm.all('SuiviTicket').where({
    dateModification: atLeast(AccountingDateService.getAccountingPeriodStart()),
    contenu: contains(`"orderId":"${orderId}"`),
  });
  const known = new Set(shown.portions.flatMap(({ uses }) => salesIn(uses).map(([name]) => name)));
  const sales = [orderId, ...Array.from(parts, ({ id }) => id)]
    .map((id) => realm.find('Ticket', id))
    .filter((ticket): ticket is Ticket => ticket !== null && estVente(ticket))
    .filter((sale) => !known.has(nameOfSale(sale)));
  return sales.sort((a, b) => b.dateCreation.getTime() - a.dateCreation.getTime())[0] ?? null;
}
