import { generateUUID } from '../data/generateUUID';
import { RealmService } from '../data/RealmService';
import { MultiCaisseEventApplier } from '../mesh/MultiCaisseEventApplier';
import { nameOfSale } from '../tickets/copies/isSameSale';
import type { OrderCopy } from '../tickets/copies/joinCopies';
import { apartForWire, type Cuisine, joinedFromWire } from '../tickets/copies/orderOnWire';
import { addUse } from '../tickets/copies/uses';
import { serializeTicket } from '../tickets/serializeTicket';

let sold = 0;

/**
 * Another register sells an order, or this share of each dish of it, and this one hears of the sale. It may know the
 * order as it was `before`. With `isRestFirst` somebody else has told before what is left of it.
 */
export function sellElsewhere(
  id: string,
  share = 1,
  before = serializeTicket(id)!,
  isRestFirst = false,
): void {
  const { suivi, ...payload } = before;
  const { order, cuisine } = suivi as { order: OrderCopy; cuisine: Cuisine };
  const numero = `02-${String(++sold).padStart(4, '0')}`;
  const name = nameOfSale({ numero, dateCreation: new Date(payload.dateCreation!) });
  const whole = joinedFromWire(order, cuisine);
  const portions = whole.portions.map((portion) => {
    const quantity = Math.min(portion.quantity - portion.gone, share * portion.quantity);
    return { ...portion, gone: portion.gone + quantity, uses: addUse(portion.uses, name, quantity) };
  });
  const sale = {
    ...payload,
    id: share < 1 ? generateUUID() : id,
    numero,
    codeCaisse: 2,
    termine: 1,
    suivi: { orderId: id, ...apartForWire({ ...whole, portions }) },
  };
  const realm = RealmService.getRealm();
  for (const told of [...(isRestFirst ? [{ ...payload, suivi: sale.suivi }] : []), sale])
    realm.write(() =>
      MultiCaisseEventApplier.applyEvent(realm, 'TICKET_UPDATED', JSON.parse(JSON.stringify(told))),
    );
}
