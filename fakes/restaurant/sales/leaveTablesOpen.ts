/*
 * Leaves a fixed set of tables occupied, with orders that were placed some minutes before now and
 * have no payment yet. Each order comes from `fillCart`, becomes a ticket through `toTicket` and
 * `writeTicket`, and is then marked as sent to production. How far the meal has got depends on the
 * table's place in the list.
 */
import type { CartItem } from '../../../src/cart/CartItem';
import { generateUUID } from '../../../src/data/generateUUID';
import type { ObjectStore } from '../../../src/data/store/ObjectStore';
import { toTicket } from '../../../src/payment/finalising/toTicket';
import { productionKey } from '../../../src/tickets/sent/productionKey';
import { addSent, type Sent, sentText } from '../../../src/tickets/sent/sentQuantities';
import { writeTicket } from '../../../src/tickets/writeTicket';
import { fillCart } from './fillCart';
import { pickServeur, type Staff } from './sellForADay';
import { VISITS } from './VISITS';

const MINUTE = 60_000;
/**
 * Longest seated first, and the order has a meaning: the first place has its bill printed, and the
 * first three have their next course called.
 */
const TABLES: readonly (readonly [table: string, minutesAgo: number])[] = [
  ['7', 104],
  ['4', 71],
  ['14', 62],
  ['T1', 38],
  ['10', 31],
  ['2', 17],
  ['T3', 9],
  ['C1', 3],
];

function sentToKitchen(items: readonly CartItem[]): Sent {
  return items.reduce<Sent>((sent, { article, tauxTva, quantity }) => {
    // The key is made from article, VAT rate and options, so one dish with different options is
    // counted apart.
    const key = productionKey({ articleId: article.id, tauxTva, options: article.sousArticles });
    return addSent(sent, { [key]: quantity });
  }, {});
}

/**
 * Guests who are still at their tables: the first has its bill, the next ones their main course. Runs inside the
 * caller's write transaction.
 */
export function leaveTablesOpen(realm: ObjectStore, now: Date, staff: Staff): void {
  // Table 4 belongs to the lunch and the evening visits only, so the tables alternate between the
  // two: 7 gets a lunch, 4 an evening meal.
  const diners = VISITS.filter(({ tables }) => tables?.includes('4'));
  for (const [place, [tableNumber, minutesAgo]] of TABLES.entries()) {
    const at = new Date(now.getTime() - minutesAgo * MINUTE);
    const { items, total, tax, subtotal, cartId } = fillCart(diners[place % diners.length]!, staff);
    const order = { items, total, tax, subtotal, cartId, tableNumber, paiements: [], caisseId: 0 };
    const data = { ...toTicket(order, generateUUID(), at), ...pickServeur(realm, staff.luck) };
    const ticket = writeTicket(realm, data, at);
    ticket.quantitesImprimees = sentText(sentToKitchen(items));
    if (place === 0) ticket.compteurImpressionsNote = 1;
    // Called 25 minutes after the order: for table 14, seated 62 minutes ago, that was 37 minutes
    // ago. A table seated for less than 25 minutes would get a call in the future.
    if (place < 3) ticket.suitesAppelees = JSON.stringify({ 1: new Date(at.getTime() + 25 * MINUTE) });
  }
}
