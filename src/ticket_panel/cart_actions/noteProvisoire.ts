import type { Cart } from '../../cart/Cart';
import { AuthService } from '../../operators/AuthService';
import { toLigne } from '../../payment/finalising/toLigne';
import type { ProvisionalNote } from '../../printing/receipts/TicketAImprimer';

/** The bill of a cart as it stands, also before anything of it is stored. */
export function noteProvisoire(cart: Cart): ProvisionalNote {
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
