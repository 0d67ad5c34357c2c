import { exactAmount } from '../../data/money/roundToStep';
import { isSome } from '../../data/quantities';
import type { Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { followMoved } from './followMoved';
import { nameOfSale } from './isSameSale';
import { type Portion, settled } from './joinCopies';
import { readNotes, writeNotes } from './notes';
import { keepOrder, storedOrder } from './storedOrders';
import { addUse } from './uses';

/** So much of a dish, by the portions that it was ordered as. */
export type PaidLate = { readonly origins: readonly string[]; readonly quantity: number };

/**
 * Guests have paid by this sale for dishes that weren't on their order any more, inside the caller's write transaction:
 * another register had sold them, or moved them to where they aren't due now.
 */
export function notePaidLate(
  realm: ObjectStore,
  orderId: string,
  sale: Ticket,
  paid: readonly PaidLate[],
): void {
  const name = nameOfSale(sale);
  const order = storedOrder(realm, orderId);
  const late = new Map<Portion, number>();
  for (const { origins, quantity } of paid) {
    let open = quantity;
    const meant = order.portions.filter(({ id, from }) => origins.includes(from ?? id));
    // What this sale has paid in time is another part of the dish.
    for (const portion of meant.toSorted((a, b) => (a.uses?.[name] ?? 0) - (b.uses?.[name] ?? 0))) {
      const part = Math.min(open, portion.quantity - (late.get(portion) ?? 0) - (portion.uses?.[name] ?? 0));
      if (!isSome(part)) continue;
      late.set(portion, (late.get(portion) ?? 0) + part);
      open = exactAmount(open - part);
    }
  }
  writeNotes(realm, sale.id, { ...readNotes(realm, sale.id), orderId });
  if (late.size === 0) return;
  const portions = order.portions.map((portion) =>
    settled({ ...portion, uses: addUse(portion.uses, name, late.get(portion) ?? 0) }),
  );
  keepOrder(realm, orderId, { ...order, portions });
  followMoved(realm, orderId, sale);
}
