import { RealmService } from '../../data/RealmService';
import { atLeast, contains } from '../../data/store/conditions';
import { type Dish, productionKeyOfDish } from '../../tickets/copies/Dish';
import type { OrderCopy, Portion } from '../../tickets/copies/joinCopies';
import { readOrder } from '../../tickets/copies/notes';
import type { Announced } from '../../tickets/copies/told';

/** Longer than an evening: older parts of a dish are eaten. */
const BACK_MS = 24 * 3_600_000;

/** The other portions that were one with this, wherever they are or were. */
function partsBeside({ portions }: OrderCopy, { id, from, gone }: Portion): string[] {
  const origin = from ?? id;
  const realm = RealmService.getReadable();
  const isWhole = !from && gone === 0;
  const elsewhere = isWhole
    ? []
    : realm
        .all('SuiviTicket')
        .where({ dateModification: atLeast(new Date(Date.now() - BACK_MS)), contenu: contains(origin) })
        .toArray()
        .flatMap((memory) => readOrder(realm, memory.id).portions);
  const beside = [...portions, ...elsewhere].filter(
    (other) => other.id !== id && (other.from ?? other.id) === origin,
  );
  return [...new Set(beside.map((other) => other.id))];
}

/** So much of a portion as a slip announces it: it tells later what was taken off before the slip came out. */
export function shareOf(order: OrderCopy, portion: Portion, dish: Dish, quantity: number): Announced {
  const { id, from, off } = portion;
  const others = partsBeside(order, portion);
  return {
    id,
    ...(from && { from }),
    quantity,
    key: productionKeyOfDish(dish) ?? '',
    ...(off && { off }),
    ...(others.length > 0 && { others }),
  };
}
