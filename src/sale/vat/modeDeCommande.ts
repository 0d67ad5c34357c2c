/*
 * Any order type other than 'takeAway' counts as 'sur_place'.
 */
import type { OrderType } from '../cart/TicketState';

export function modeDeCommande(orderType: OrderType): 'sur_place' | 'emporte' {
  return orderType === 'takeAway' ? 'emporte' : 'sur_place';
}
