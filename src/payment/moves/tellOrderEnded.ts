import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import type { OrderCopy } from '../../tickets/copies/joinCopies';
import { saleOfOrder } from '../../tickets/copies/saleOfOrder';

/**
 * Somebody works on an order that was sold, deleted or moved elsewhere since it was `shown`: the screen says why it is gone.
 */
export function tellOrderEnded(id: string, table: string | null, shown?: OrderCopy): void {
  MultiCaisseSyncService._emit('orderEnded', { id, table, numero: saleOfOrder(id, shown)?.numero ?? null });
}
