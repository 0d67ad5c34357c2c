import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { atLeast, contains } from '../../data/store/conditions';
import { estVente } from '../estVente';
import { orderIdOf } from './memory';

/** The last sale by which this order was paid today, whole or in parts; null for one that was moved or deleted. */
export function saleOfOrder(ticketId: string): Ticket | null {
  const realm = RealmService.getReadable();
  const orderId = orderIdOf(realm, ticketId);
  const parts = realm.all('SuiviTicket').where({
    dateModification: atLeast(AccountingDateService.getAccountingPeriodStart()),
    contenu: contains(`"orderId":"${orderId}"`),
  });
  const sales = [orderId, ...Array.from(parts, ({ id }) => id)]
    .map((id) => realm.find('Ticket', id))
    .filter((ticket): ticket is Ticket => ticket !== null && estVente(ticket));
  return sales.sort((a, b) => b.dateCreation.getTime() - a.dateCreation.getTime())[0] ?? null;
}
