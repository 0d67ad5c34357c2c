import { RealmService } from '../data/RealmService';
import { MultiCaisseEventApplier } from '../mesh/MultiCaisseEventApplier';
import type { OrderCopy } from '../tickets/copies/joinCopies';
import { serializeTicket } from '../tickets/serializeTicket';

/** Another register changes an order in its own copy, and this one hears of it. */
export function changeElsewhere(id: string, change: (order: OrderCopy) => Partial<OrderCopy>): void {
  const payload = serializeTicket(id)!;
  const { order } = payload.suivi as { order: OrderCopy };
  const realm = RealmService.getRealm();
  const data = JSON.parse(JSON.stringify({ ...payload, suivi: { order: { ...order, ...change(order) } } }));
  realm.write(() => MultiCaisseEventApplier.applyEvent(realm, 'TICKET_UPDATED', data, {}));
}
