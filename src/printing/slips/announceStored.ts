import { RealmService } from '../../data/RealmService';
import { writeSurely } from '../../data/writeSurely';
import { orderIdOf } from '../../tickets/copies/notes';
import { keepOrder, orderOfTicket } from '../../tickets/copies/storedOrders';
import { tellOrder } from '../../tickets/copies/tellOrder';
import { estVente } from '../../tickets/estVente';
import { announceDishes } from './announceDishes';
import { slipOutbox } from './slipOutbox';

/**
 * Announces to the prep stations what they don't know of this order, inside the caller's write transaction, and answers
 * whether there was anything. `slipOutbox.send` lets the slips go.
 */
export function announceStored(ticketId: string): boolean {
  const realm = RealmService.getRealm();
  const ticket = realm.find('Ticket', ticketId);
  if (!ticket || estVente(ticket)) return false;
  const { order, slips } = announceDishes(orderOfTicket(realm, ticket), ticket);
  keepOrder(realm, orderIdOf(realm, ticketId), order);
  void slipOutbox.add(slips);
  return slips.length > 0;
}

/** The same in a write of its own. Resolves once the slips are in the printers' queues. */
export async function announceNow(ticketId: string): Promise<void> {
  const isNews = await writeSurely(() => announceStored(ticketId));
  // Unheard by the other registers, it would be told there once more. Where nobody makes the dish any more, two of them
  // would go on telling each other.
  if (isNews) tellOrder(orderIdOf(RealmService.getReadable(), ticketId));
  await slipOutbox.send();
}
