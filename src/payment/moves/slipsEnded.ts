import { pendingTickets, type Table } from '../../tickets/orders/pendingTickets';
import { slipsUnderWay } from '../../tickets/sent/slipsUnderWay';

/**
 * Resolves when no slip of these tables' orders waits or is being printed. A printer that hangs takes its time: who
 * keeps others waiting does so first.
 */
export async function slipsEnded(...tables: readonly Table[]): Promise<void> {
  const orders = tables.flatMap((table) => pendingTickets.findPendingTicketsForTable(table));
  await Promise.all(orders.map(({ id }) => slipsUnderWay.ended(id)));
}
