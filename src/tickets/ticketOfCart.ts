import { RealmService } from '../data/RealmService';
import type { Ticket } from '../data/records';

/** The ticket that was made of a cart: the first of its lines carries the cart's id. */
export function ticketOfCart(cartId: string | null | undefined): Ticket | null {
  return (cartId && RealmService.getReadable().find('LigneTicket', cartId)?.ticket) || null;
}
