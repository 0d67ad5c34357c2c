import { NexiOpiService } from '../../terminals/NexiOpiService';
import { yavinPayments } from '../../terminals/yavin/yavinPayments';

/**
 * A payment of this sale that a terminal was asked for, and whose answer the register never read: the card may have been
 * charged. Whoever takes money for the sale looks for it first.
 */
export async function openCardPayment(sale: string) {
  const nexi = await NexiOpiService.findOpenPayment(sale);
  if (nexi) return { nexi };
  const yavin = await yavinPayments.find(sale);
  return yavin && { yavin };
}
