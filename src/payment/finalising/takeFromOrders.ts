import type { Cart } from '../../cart/Cart';
import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { RealmService } from '../../data/RealmService';
import { type Source, sourcesOf } from '../../tickets/copies/followCart';
import { estVente } from '../../tickets/estVente';

/**
 * What the cart takes along from its stored orders, just before it is stored itself: the orders as they are now, and of
 * its payments those that haven't gone elsewhere since they were recorded.
 */
export function takeFromOrders(
  orderIds: readonly string[],
  copies: Cart['copies'],
  paiements: readonly PaymentEntry[],
): { readonly sources: readonly Source[]; readonly paiements: readonly PaymentEntry[] } {
  const realm = RealmService.getRealm();
  const isHere = ({ id }: PaymentEntry) => {
    const ticket = realm.find('PaiementTicket', id ?? '')?.ticket;
    return !ticket || (orderIds.includes(ticket.id) && !estVente(ticket));
  };
  return { sources: sourcesOf(realm, orderIds, copies), paiements: paiements.filter(isHere) };
}
