import type { PaymentEntry } from '../cart/paiements/PaymentEntry';
import { ticketStore } from '../cart/ticketStore';
import { TicketFinalizationService } from '../payment/TicketFinalizationService';
import { forgetSale } from './forgetSale';

/** Stores the cart as an order, empties it, and gives the order's id. */
export async function saveOrder(
  tableNumber: string | null,
  paiements: readonly PaymentEntry[] = [],
): Promise<string> {
  const cart = ticketStore.getSnapshot();
  const order = { ...cart, tableNumber, paiements, caisseId: 0 };
  const { id } = await TicketFinalizationService.finalizeTicket(order);
  forgetSale();
  return id;
}
