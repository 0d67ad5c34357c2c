import { RealmService } from '../data/RealmService';
import { MultiCaisseEventApplier } from '../mesh/MultiCaisseEventApplier';
import type { OrderCopy } from '../tickets/copies/joinCopies';
import { serializeTicket } from '../tickets/serializeTicket';

/** Another register changes an order in its own copy, or takes this much for it, and this one hears of it. */
export function changeElsewhere(
  id: string,
  change: (order: OrderCopy) => Partial<OrderCopy>,
  montant = 0,
): void {
  const payload = serializeTicket(id)!;
  const { order } = payload.suivi as { order: OrderCopy };
  const taken = montant ? [{ id: `${montant} elsewhere`, montant, typePaiement: 'normal' }] : [];
  const told = {
    ...payload,
    paiements: [...payload.paiements, ...taken],
    suivi: { order: { ...order, ...change(order) } },
  };
  const realm = RealmService.getRealm();
  const data = JSON.parse(JSON.stringify(told));
  realm.write(() => MultiCaisseEventApplier.applyEvent(realm, 'TICKET_UPDATED', data, {}));
}

/** Another register deletes an order, or moves all of it into another one, after this much was taken for it. */
export const deleteElsewhere = (id: string, montant = 0): void =>
  changeElsewhere(
    id,
    ({ portions }) => ({ portions: portions.map((portion) => ({ ...portion, gone: portion.quantity })) }),
    montant,
  );
