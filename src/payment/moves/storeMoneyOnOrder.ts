import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { writeSurely } from '../../data/writeSurely';
import type { CartCopy } from '../../tickets/copies/cartCopies';
import { followTickets } from '../../tickets/copies/followTickets';
import { joinCopies } from '../../tickets/copies/joinCopies';
import { orderIdOf } from '../../tickets/copies/notes';
import { keepOrder, storedOrder } from '../../tickets/copies/storedOrders';
import { createPaiement } from '../../tickets/createPaiement';
import { estVente } from '../../tickets/estVente';
import { touchOrder } from '../../tickets/orders/changeOrder';
import { tellChanged } from '../../tickets/orders/tellChanged';
import { toPaiements } from '../finalising/toPaiements';
import { moneyTaken, ordersOfCart } from './ordersOfCart';

/**
 * What is left of an order that another register has sold or ended meanwhile, inside the caller's write transaction. Its
 * copies remember only what is gone of it; the cart still knows its table.
 */
function keepRest(realm: ObjectStore, id: string, copy: CartCopy | null): Ticket | null {
  const orderId = orderIdOf(realm, id);
  const stored = storedOrder(realm, orderId);
  return keepOrder(realm, orderId, copy ? joinCopies(copy.order, stored) : stored, true);
}

/**
 * Writes the money that the open cart has taken down on its order, whose dishes stay as they are stored. Where another
 * register has sold them, the table keeps it for the guest.
 */
export async function storeMoneyOnOrder(): Promise<void> {
  const { currentPendingTicketId: id, copies } = ticketStore.getSnapshot();
  const copy = id && Object.hasOwn(copies, id) ? (copies[id] as CartCopy) : null;
  const paiements = moneyTaken(ordersOfCart());
  if (!id || paiements.length === 0) return;
  const realm = RealmService.getRealm();
  const now = new Date();
  const orderId = await writeSurely(() => {
    const open = realm.find('Ticket', id);
    const order = open && !estVente(open) ? open : keepRest(realm, id, copy)!;
    followTickets([order], () => {
      const taken = toPaiements(paiements, { renduMonnaie: 0, now });
      order.paiements = [
        ...order.paiements,
        ...taken.map((paiement) => createPaiement(realm, order, paiement, now)),
      ];
      touchOrder(order, now);
    });
    return order.id;
  });
  tellChanged('[MultiCaisse] Erreur envoi paiement de la commande:', [orderId]);
}
