import type { ObjectStore } from '../../data/store/ObjectStore';
import { EN_ATTENTE } from '../../tickets/orders/pendingTickets';

export type OpenTable = {
  /** As it stands on the orders: "T1" and "t1" are two tables. */
  readonly table: string;
  /** Milliseconds since 1970. */
  readonly lastChange: number;
  /** How many orders it has: two registers may have taken one each. */
  readonly orders: number;
};

/** How old rows of other registers write a missing table. */
const NO_TABLES = ['null', 'undefined'];

/** Every table with an order that isn't paid yet; the one that was left alone longest comes first. */
export function readOpenTables(realm: ObjectStore): readonly OpenTable[] {
  const tables = new Map<string, OpenTable>();
  for (const ticket of realm.all('Ticket').where(EN_ATTENTE).toArray()) {
    const { table, dateModification, dateCreation } = ticket;
    if (!table?.trim() || NO_TABLES.includes(table)) continue;
    const { lastChange, orders } = tables.get(table) ?? { lastChange: 0, orders: 0 };
    const changed = (dateModification ?? dateCreation).getTime();
    tables.set(table, { table, lastChange: Math.max(lastChange, changed), orders: orders + 1 });
  }
  return [...tables.values()].sort((a, b) => a.lastChange - b.lastChange);
}
