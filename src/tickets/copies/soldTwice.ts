import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { isSome, totalQuantity } from '../../data/quantities';
import { RealmService } from '../../data/RealmService';
import type { SuiviTicket, Ticket } from '../../data/records';
import { atLeast, contains } from '../../data/store/conditions';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { dishOfLine, kitchenKey } from './Dish';
import { type Notes, readNotes, readOrder } from './notes';
import { saleNamed } from './saleNamed';
import { spelled } from './spelled';
import { ticketIdOf } from './ticketIdOf';
import { isOverpaid, movesIn, salesIn } from './uses';

export type SoldTwice = {
  /** Of the sale that came second, or of the order of which some dishes were paid twice. */
  readonly id: string;
  readonly table: string | null;
  readonly numeros: readonly string[];
  /** One of the sales has other dishes, too: whoever refunds all of it gives those away. */
  readonly isPart: boolean;
};

const MARKS = [spelled('formerId'), spelled('isOverpaid')];

/** The sales that have paid for a dish, here or where it went, and whose money wasn't given back. */
function payersOf(
  realm: ObjectStore,
  orderId: string,
  id: string,
): { readonly sales: readonly Ticket[]; readonly quantity: number } {
  const { uses } = readOrder(realm, orderId).portions.find((portion) => portion.id === id) ?? {};
  const sales = salesIn(uses).flatMap(([name, quantity]) => {
    const sale = saleNamed(realm, name);
    return sale ? [{ sales: [sale], quantity }] : [];
  });
  const moved = movesIn(uses).flatMap(({ place, quantity, paid }) => {
    const there = paid > 0 ? payersOf(realm, place.orderId || orderId, place.id) : null;
    return there ? [{ ...there, quantity: Math.min(there.quantity, quantity) }] : [];
  });
  const all = [...sales, ...moved];
  return { sales: all.flatMap((each) => each.sales), quantity: totalQuantity(all) };
}

/** The two registers have sold the whole order: the second sale gave up its id. */
function wholeSales(realm: ObjectStore, id: string, { formerId }: Notes): Ticket[] {
  const sales = [formerId ?? '', id].map((own) => realm.find('Ticket', own));
  return sales.filter((sale) => sale !== null && sale.termine === 1 && !sale.annule) as Ticket[];
}

const dishesOf = ({ lignes }: Ticket): string =>
  lignes
    .map((ligne) => `${kitchenKey(dishOfLine(ligne))} ${ligne.quantite}`)
    .sort()
    .join();

/** Sales that have some dishes in common, but not the whole order. */
function partSales(realm: ObjectStore, id: string): Ticket[] {
  const portions = readOrder(realm, id).portions.filter(isOverpaid);
  const payers = portions.map((portion) => ({ ...payersOf(realm, id, portion.id), most: portion.quantity }));
  const twice = payers.filter(({ quantity, most }) => isSome(quantity - most));
  const sales = new Map(twice.flatMap((each) => each.sales.map((sale) => [sale.id, sale])));
  const orders = new Set([...sales.keys()].map((sale) => readNotes(realm, sale).formerId ?? sale));
  return orders.size < 2
    ? []
    : [...sales.values()].sort((a, b) => a.dateCreation.getTime() - b.dateCreation.getTime());
}

/** The orders that two registers have sold today, each unheard by the other, and whose money wasn't given back yet. */
export function soldTwice(
  changed: readonly SuiviTicket[] = RealmService.getReadable()
    .all('SuiviTicket')
    .where({ dateModification: atLeast(AccountingDateService.getAccountingPeriodStart()) })
    .whereAny(MARKS.map((mark) => ({ contenu: contains(mark) })))
    .toArray(),
): SoldTwice[] {
  const realm = RealmService.getReadable();
  const today = AccountingDateService.getAccountingDate();
  return changed.flatMap(({ id, contenu }): SoldTwice[] => {
    if (!MARKS.some((mark) => contenu.includes(mark))) return [];
    const whole = wholeSales(realm, id, readNotes(realm, id));
    const found = [
      { sales: whole, isPart: new Set(whole.map(dishesOf)).size > 1 },
      { sales: partSales(realm, id), isPart: true },
    ];
    return found.flatMap(({ sales, isPart }) => {
      const isToday = sales.some(({ dateComptable }) => dateComptable && dateComptable >= today);
      // The shares of a bill have none of their own.
      const rest = realm.find('Ticket', ticketIdOf(realm, id));
      const table = [...sales, rest].find((ticket) => ticket?.table)?.table ?? null;
      return sales.length > 1 && isToday
        ? [{ id, table, numeros: sales.map(({ numero }) => numero), isPart }]
        : [];
    });
  });
}
