import { generateUUID } from '../data/generateUUID';
import { RealmService } from '../data/RealmService';
import { MultiCaisseEventApplier } from '../mesh/MultiCaisseEventApplier';
import type { OrderCopy } from '../tickets/copies/joinCopies';
import { serializeTicket } from '../tickets/serializeTicket';

let sold = 0;

/** Another register sells an order, or this share of each dish of it, and this one hears of the sale. */
export function sellElsewhere(id: string, share = 1): void {
  const { suivi, ...payload } = serializeTicket(id)!;
  const { order } = suivi as { order: OrderCopy };
  const portions = order.portions.map((portion) => ({
    ...portion,
    gone: Math.min(portion.quantity, portion.gone + share * portion.quantity),
  }));
  const sale = {
    ...payload,
    id: share < 1 ? generateUUID() : id,
    numero: `02-${String(++sold).padStart(4, '0')}`,
    codeCaisse: 2,
    termine: 1,
    suivi: { orderId: id, order: { ...order, portions } },
  };
  const realm = RealmService.getRealm();
  realm.write(() =>
    MultiCaisseEventApplier.applyEvent(realm, 'TICKET_UPDATED', JSON.parse(JSON.stringify(sale))),
  );
}
