import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { atLeast, contains } from '../../data/store/conditions';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { estVente } from '../estVente';
import { nameOfSale } from './isSameSale';
import { EMPTY, type OrderCopy, type Portion } from './joinCopies';
import { orderIdOf, readOrder } from './notes';
import { saleNamed } from './saleNamed';
import { spelled } from './spelled';
import { cameFrom, originIn, salesIn } from './uses';

/** The sales that have paid for a dish before it came to this order, unheard by whoever moved it. */
function paidBefore(realm: ObjectStore, orderId: string, { uses }: Portion): Ticket[] {
  const origin = originIn(uses);
  if (!origin || !uses?.[cameFrom(origin)]) return [];
  const from = origin.orderId || orderId;
  const portion = readOrder(realm, from).portions.find(({ id }) => id === origin.id);
  if (!portion) return [];
  const sales = salesIn(portion.uses).flatMap(([name]) => saleNamed(realm, name) ?? []);
  return [...sales, ...paidBefore(realm, from, portion)];
}

/**
 * The last sale by which this order was paid today since it was `shown`, whole or in parts; null for one that was moved or
 * deleted.
 */
export function saleOfOrder(ticketId: string, shown: OrderCopy = EMPTY): Ticket | null {
  const realm = RealmService.getReadable();
  const orderId = orderIdOf(realm, ticketId);
  const parts = realm.all('SuiviTicket').where({
    dateModification: atLeast(AccountingDateService.getAccountingPeriodStart()),
    contenu: contains(`${spelled('orderId')}"${orderId}"`),
  });
  const own = [orderId, ...Array.from(parts, ({ id }) => id)]
    .map((id) => realm.find('Ticket', id))
    .filter((ticket): ticket is Ticket => ticket !== null && estVente(ticket));
  const { portions } = readOrder(realm, orderId);
  const known = new Set(shown.portions.flatMap(({ uses }) => salesIn(uses).map(([name]) => name)));
  const sales = [...own, ...portions.flatMap((portion) => paidBefore(realm, orderId, portion))];
  return (
    sales
      .filter((sale) => !known.has(nameOfSale(sale)))
      .sort((a, b) => b.dateCreation.getTime() - a.dateCreation.getTime())[0] ?? null
  );
}
