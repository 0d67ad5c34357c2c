import { unstoredPayments } from '../../cart/paiements/hasUnstoredMoney';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { followTickets } from '../../tickets/copies/followTickets';
import { createPaiement } from '../../tickets/createPaiement';
import { estVente } from '../../tickets/estVente';
import { announceOrders } from '../../tickets/orders/announceOrders';
import { touchOrder } from '../../tickets/orders/changeOrder';
import { toPaiements } from '../finalising/toPaiements';

/**
 * Writes the money that the open cart has taken down on its order, whose dishes stay as they are stored. An order that is
 * gone or sold takes none.
 */
export function storeMoneyOnOrder(): void {
  const paiements = unstoredPayments();
  const realm = RealmService.getRealm();
  const order = realm.find('Ticket', ticketStore.getSnapshot().currentPendingTicketId ?? '');
  if (!order || estVente(order) || paiements.length === 0) return;
  const now = new Date();
  realm.write(() =>
    followTickets([order], () => {
      const taken = toPaiements(paiements, { renduMonnaie: 0, now });
      order.paiements = [
        ...order.paiements,
        ...taken.map((paiement) => createPaiement(realm, order, paiement, now)),
      ];
      touchOrder(order, now);
    }),
  );
  announceOrders('[MultiCaisse] Erreur envoi paiement de la commande:', [], { [order.id]: 'TICKET_UPDATED' });
}
