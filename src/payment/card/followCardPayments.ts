import { RealmService } from '../../data/RealmService';
import { nexiPayments } from '../../terminals/opi/nexiPayments';
import { yavinPayments } from '../../terminals/yavin/yavinPayments';
import { orderIdOf } from '../../tickets/copies/notes';

/**
 * A card may have paid for these carts and orders while nobody heard of it. Once another order holds their dishes, call
 * the answer with its id: whoever takes money for that one looks for the card, too.
 */
export function followCardPayments(ids: readonly (string | null)[]): (orderId: string) => void {
  const realm = RealmService.getReadable();
  // A line of an order has the name of the cart that this was made of.
  const names = ids.flatMap((id) =>
    id
      ? [id, orderIdOf(realm, id), ...(realm.find('Ticket', id)?.lignes ?? []).map((ligne) => ligne.id)]
      : [],
  );
  // Nobody waits for it: whoever looks for a card comes after it.
  return (orderId) => {
    void nexiPayments.carry(names, orderId);
    void yavinPayments.carry(names, orderId);
  };
}
