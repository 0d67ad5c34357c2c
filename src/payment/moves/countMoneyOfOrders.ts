import { paiementActions } from '../../cart/paiements/paiementStore';
import { ticketStore } from '../../cart/ticketStore';
import { paiementsDuTicket } from '../../tickets/paiementsDuTicket';
import { readTicket } from '../../tickets/readTicket';
import { moneyTaken, ordersOfCart } from './ordersOfCart';

/**
 * The money on the cart's orders is the cart's again: while a part of the bill was collected, it was left out. Stored
 * without it, the cart would tell that it was given back.
 */
export function countMoneyOfOrders(): void {
  const orders = ordersOfCart();
  const stored = orders.flatMap(({ ticketId }) => {
    const order = readTicket(ticketId);
    return order ? paiementsDuTicket(order) : [];
  });
  paiementActions.setMontantTotal(ticketStore.getSnapshot().total);
  paiementActions.followPaiements({ stored, taken: moneyTaken(orders) });
}
