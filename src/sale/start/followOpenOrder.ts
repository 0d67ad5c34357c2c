import { cartOperation } from '../../cart/operation/cartOperation';
import { paiementStore } from '../../cart/paiements/paiementStore';
import type { TicketState } from '../../cart/TicketState';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { joinOpenCart } from '../../payment/moves/joinOpenCart';
import type { CartCopy } from '../../tickets/copies/cartCopies';
import { saleOfOrder } from '../../tickets/copies/saleOfOrder';
import { topLayer } from '../../ui/layers/topLayer';

/** Nothing changes under a finger, nor while money is taken. */
function isFree(): boolean {
  const { currentPendingTicketId: id, copies } = ticketStore.getSnapshot();
  const known = id && Object.hasOwn(copies, id) ? (copies[id] as CartCopy).paiements : [];
  return (
    !topLayer.get() &&
    !cartOperation.isRunning() &&
    paiementStore.getSnapshot().paiements.every((paiement) => paiement.id && known.includes(paiement.id))
  );
}

/** Dishes are gone from the cart all at once: whoever stands before it is told who has taken the money. */
function tellWhere({ currentPendingTicketId: id, tableNumber: table }: TicketState): void {
  const sale = id && saleOfOrder(id);
  if (!sale) return;
  MultiCaisseSyncService._emit('soldElsewhere', { table, numero: sale.numero });
}

/** Lets the open cart follow what other registers change in its order. Returns the function that ends it. */
export function followOpenOrder(): () => void {
  const join = () => {
    if (!RealmService.isReady() || !isFree()) return;
    try {
      const before = ticketStore.getSnapshot();
      joinOpenCart();
      if (before.currentPendingTicketId !== ticketStore.getSnapshot().currentPendingTicketId)
        tellWhere(before);
    } catch (error) {
      console.error('Le panier ne suit pas sa commande:', error);
    }
  };
  const ends = [topLayer.subscribe(join), cartOperation.subscribe(join)];
  let isOver = false;
  RealmService.whenReady().then(() => {
    if (!isOver) ends.push(RealmService.getReadable().all('SuiviTicket').listen(join));
  });
  return () => {
    isOver = true;
    for (const end of ends) end();
  };
}
