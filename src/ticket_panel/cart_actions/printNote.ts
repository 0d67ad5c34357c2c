import type { Cart } from '../../cart/Cart';
import { ticketStore } from '../../cart/ticketStore';
import { AuthService } from '../../operators/AuthService';
import { toLigne } from '../../payment/finalising/toLigne';
import { onceAtATime } from '../../platform/onceAtATime';
import { ImprimanteService } from '../../printing/ImprimanteService';
import type { DrawerOutcome } from '../../printing/openDrawer';
import type { ProvisionalNote } from '../../printing/receipts/TicketAImprimer';
import { TicketPrintService } from '../../printing/TicketPrintService';

/** The bill of the open cart, at the register's own printer. An error reaches the caller. */
export const printNote = () =>
  onceAtATime('note', async (): Promise<DrawerOutcome> => {
    if (!ImprimanteService.getImprimanteCaisse()) return 'noPrinter';
    const cart = ticketStore.getSnapshot();
    if (!cart.hasItems) return undefined;
    return (await TicketPrintService.printProvisionalNote(noteProvisoire(cart))) ? 'done' : 'failed';
  });

/** The bill of a cart as it stands, also before anything of it is stored. */
function noteProvisoire(cart: Cart): ProvisionalNote {
  return {
    id: cart.currentPendingTicketId,
    dateCreation: new Date(),
    caissier: AuthService.getCurrentUser()?.nom || 'Vendeur',
    table: cart.tableNumber,
    lignes: cart.items.map(toLigne),
    totalTTC: cart.total,
    remise: cart.montantRemise,
    commentaire: cart.note,
  };
}
