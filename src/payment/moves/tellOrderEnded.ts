import { exactAmount } from '../../data/money/roundToStep';
import { RealmService } from '../../data/RealmService';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { orderIdOf } from '../../tickets/copies/memory';
import { saleOfOrder } from '../../tickets/copies/saleOfOrder';
import { ticketIdOf } from '../../tickets/copies/ticketIdOf';

/** Somebody works on an order that was sold, deleted or moved elsewhere: the screen says why it is gone. */
export function tellOrderEnded(id: string, table: string | null): void {
  const realm = RealmService.getReadable();
  const rest = realm.find('Ticket', ticketIdOf(realm, orderIdOf(realm, id)));
  MultiCaisseSyncService._emit('orderEnded', {
    table,
    numero: saleOfOrder(id)?.numero ?? null,
    montant: exactAmount((rest?.paiements ?? []).reduce((sum, { montant }) => sum + montant, 0)),
  });
}
