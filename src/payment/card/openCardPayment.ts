import { NexiOpiService } from '../../terminals/NexiOpiService';
import { openPayments } from '../../terminals/yavin/openPayments';

/**
 * A payment of this sale that a terminal was asked for, and whose answer the register never read: the card may have been
 * charged. Whoever takes money for the sale looks for it first.
 */
export async function openCardPayment(sale: string) {
  const nexi = await NexiOpiService.findOpenPayment(sale);
  if (nexi) return { nexi };
  const yavin = await openPayments.find(sale);
  return yavin && { yavin };
}
