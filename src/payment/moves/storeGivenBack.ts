import { RealmService } from '../../data/RealmService';
import { writeSurely } from '../../data/writeSurely';
import { orderIdOf } from '../../tickets/copies/notes';
import { giveBack } from '../../tickets/copies/payments';
import { keepOrder, storedOrder } from '../../tickets/copies/storedOrders';
import { tellOrder } from '../../tickets/copies/tellOrder';
import { ticketEvents } from '../../tickets/ticketEvents';
import { moneyGivenBack } from './ordersOfCart';

/** Takes the money that was given back out of the drawer and off its order, before the open cart leaves that. */
export async function storeGivenBack(): Promise<void> {
  const paiements = moneyGivenBack();
  if (paiements.length === 0) return;
  const realm = RealmService.getRealm();
  const orderIds = await writeSurely(() =>
    paiements.map((paiement) => {
      const orderId = orderIdOf(realm, paiement.ticketId!);
      keepOrder(realm, orderId, giveBack(realm, orderId, storedOrder(realm, orderId), [paiement]));
      return orderId;
    }),
  );
  ticketEvents.emit('unsaved');
  for (const orderId of new Set(orderIds)) tellOrder(orderId);
}
