import { RealmService } from '../data/RealmService';
import { orderIdOf } from '../tickets/copies/notes';
import { ticketOfCart } from '../tickets/ticketOfCart';

/**
 * Whether a payment named `other` may have paid what is to be paid now for `sale`: the same; a part of its bill, which
 * nobody splits any more after a restart, and which is named behind its sale and a stroke, as is what the order has
 * taken in; the cart that the order was made of; or the order of which another register has left this.
 */
export function isTryOf(sale: string, other: string): boolean {
  if (other === sale) return true;
  const [whole = ''] = other.split('/');
  const realm = RealmService.getReadable();
  return whole === sale || orderIdOf(realm, ticketOfCart(whole)?.id ?? whole) === orderIdOf(realm, sale);
}
