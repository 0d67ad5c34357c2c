import type { Ticket } from '../../data/records';
import { writeSurely } from '../../data/writeSurely';
import { announceStored } from '../../printing/slips/announceStored';
import { slipOutbox } from '../../printing/slips/slipOutbox';
import type { Table } from '../../tickets/orders/pendingTickets';
import { tellChanged } from '../../tickets/orders/tellChanged';
import { slipsEnded } from './slipsEnded';

/**
 * Changes these orders in one write. `change` gives the order that has taken in dishes of another one, if any has: of
 * those, what waited for a course that it has had already is made now. `failure` stands in the console when the other
 * registers can't be told.
 */
async function changeOrders(
  failure: string,
  orders: readonly Ticket[],
  change: (now: Date) => Ticket | null,
): Promise<void> {
  const ids = orders.map(({ id }) => id);
  const now = new Date();
  const receiver = await writeSurely(() => {
    const id = change(now)?.id;
    if (id) announceStored(id);
    return id;
  });
  slipOutbox
    .send()
    .catch((error) => console.error("Erreur lors de l'impression des tickets de production:", error));
  tellChanged(failure, ids, receiver && !ids.includes(receiver) ? [receiver] : []);
}

/**
 * Gives the way to change the orders of these tables, once no slip of theirs waits or is being printed: only those know
 * what the kitchen has been told. What was read of the orders before may not hold any more.
 */
export async function readyToChange(...tables: readonly Table[]): Promise<typeof changeOrders> {
  await slipsEnded(...tables);
  return changeOrders;
}
