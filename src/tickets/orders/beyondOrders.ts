import type { Cart } from '../../cart/Cart';
import type { CartItem } from '../../cart/CartItem';
import { lignesEnPlus } from '../../cart/lines/lignesEnPlus';
import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { readTicket } from '../readTicket';
import { ligneEnPanier } from './ligneEnPanier';

/** What the cart holds and its stored orders don't: all that may stay in it when it has to leave them. */
export function beyondOrders(
  cart: Pick<Cart, 'items' | 'currentPendingTicketId' | 'absorbedTicketIds'>,
  paiements: readonly PaymentEntry[],
): { readonly items: CartItem[]; readonly paiements: PaymentEntry[] } {
  const ids = [cart.currentPendingTicketId, ...cart.absorbedTicketIds];
  const orders = ids.flatMap((id) => readTicket(id ?? '') ?? []);
  const recorded = new Set(orders.flatMap((order) => order.paiements.map(({ id }) => id)));
  return {
    items: lignesEnPlus(
      cart.items,
      orders.flatMap(({ lignes }) => lignes.map(ligneEnPanier)),
    ),
    paiements: paiements.filter(({ id }) => !id || !recorded.has(id)),
  };
}
