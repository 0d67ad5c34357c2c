import { ticketOfCart } from '../tickets/ticketOfCart';

/**
 * Whether a payment named `other` may have paid what is to be paid now for `sale`: the same; a part of its bill, which
 * nobody splits any more after a restart, and which is named behind its sale and a stroke, as is what the order has
 * taken in; or the cart that the order was made of.
 */
export function isTryOf(sale: string, other: string): boolean {
  if (other === sale) return true;
  const [whole = ''] = other.split('/');
  return whole === sale || ticketOfCart(whole)?.id === sale;
}
