import { exactAmount } from '../../data/money/roundToStep';
import { RealmService } from '../../data/RealmService';
import { orderIdOf } from './notes';
import { ticketIdOf } from './ticketIdOf';

/** What was taken for an order and has paid no sale of it. */
export function moneyOnOrder(ticketId: string): number {
  const realm = RealmService.getReadable();
  const rest = realm.find('Ticket', ticketIdOf(realm, orderIdOf(realm, ticketId)));
  return exactAmount((rest?.paiements ?? []).reduce((sum, { montant }) => sum + montant, 0));
}
