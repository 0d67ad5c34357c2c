import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { emptyTicket } from '../emptyTicket';
import { estVente } from '../estVente';
import { deleteOrder } from './deleteOrder';
import { followDishes } from './followDishes';
import { fusionnerQuantitesImprimees, fusionnerSuitesAppelees } from './mergeRules';

/**
 * Deletes the orders whose lines and payments this ticket holds now, inside the caller's write transaction. What the
 * kitchen was told of them is known of the ticket from then on. One that was sold meanwhile stays.
 */
export function endOrders(ids: readonly string[], ticket: Ticket): void {
  const realm = RealmService.getRealm();
  for (const id of ids) {
    const order = realm.find('Ticket', id);
    if (!order || estVente(order) || id === ticket.id) continue;
    ticket.quantitesImprimees = fusionnerQuantitesImprimees(
      ticket.quantitesImprimees,
      order.quantitesImprimees,
    );
    ticket.suitesAppelees = fusionnerSuitesAppelees(ticket.suitesAppelees, order.suitesAppelees);
    followDishes(order, ticket.id);
    emptyTicket(realm, order);
    deleteOrder(order);
  }
}
