/*
 * Works out which lines and payments of a cart are missing from the orders it was opened from or
 * has absorbed. It adds up the stored quantities per line key, uses them up against the cart's
 * lines one after another, and keeps payments without an id or with an id that no order records.
 */
import type { Cart } from '../../sale/cart/Cart';
import type { CartItem } from '../../sale/cart/CartItem';
import { chiffrerLigne } from '../../sale/cart/lines/chiffrerLigne';
import { cleDeLigne } from '../../sale/cart/lines/cleDeLigne';
import type { PaymentEntry } from '../collected/PaymentEntry';
import { readTicket } from '../readTicket';
import { rouvrirLigne } from './rouvrirLigne';

/** What the cart holds and its stored orders don't: all that may stay in it when it has to leave them. */
export function beyondOrders(
  {
    items,
    currentPendingTicketId,
    absorbedTicketIds,
  }: Pick<Cart, 'items' | 'currentPendingTicketId' | 'absorbedTicketIds'>,
  paiements: readonly PaymentEntry[],
): { readonly items: CartItem[]; readonly paiements: PaymentEntry[] } {
  const orders = [currentPendingTicketId, ...absorbedTicketIds].flatMap((id) => readTicket(id ?? '') ?? []);
  // Two lines with the same key share one sum, so the order's quantity counts once however the
  // cart splits it.
  const stored = new Map<string, number>();
  for (const line of orders.flatMap(({ lignes }) => lignes.map(rouvrirLigne))) {
    const cle = cleDeLigne(line);
    stored.set(cle, (stored.get(cle) ?? 0) + line.quantity);
  }
  const recorded = new Set(orders.flatMap((order) => order.paiements.map(({ id }) => id)));
  return {
    items: items.flatMap((item) => {
      const cle = cleDeLigne(item);
      const held = Math.min(item.quantity, stored.get(cle) ?? 0);
      if (held <= 0) return item;
      stored.set(cle, stored.get(cle)! - held);
      const quantity = item.quantity - held;
      // Of 3 units with a remise of 6, where the orders hold 2, there stays 1 unit with 6 * 1 / 3
      // = 2. The tolerance drops what rounding of fractional quantities leaves over.
      return quantity > 1e-6 ? chiffrerLigne(item, quantity, (item.remise * quantity) / item.quantity) : [];
    }),
    paiements: paiements.filter(({ id }) => !id || !recorded.has(id)),
  };
}
