/*
 * Turns an order type into a mode of consumption: 'takeAway' gives 'emporte', everything else
 * 'sur_place'.
 */
import type { OrderType } from '../TicketState';

export function modeDeCommande(orderType: OrderType): 'sur_place' | 'emporte' {
  return orderType === 'takeAway' ? 'emporte' : 'sur_place';
}
