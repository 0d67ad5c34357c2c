import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { saveSeparationConvives } from '../convives';

/** Ends an order that holds nothing any more, inside the caller's write transaction. */
export function deleteOrder(order: Ticket): void {
  saveSeparationConvives(order.id, null);
  RealmService.getRealm().delete(order);
}
