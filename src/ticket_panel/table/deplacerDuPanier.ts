import { i18n } from '../../i18n/i18n';
import { aucuneCommande, LIGNE_INTROUVABLE } from '../../payment/orders/aucuneCommande';
import { findMatchingLine } from '../../payment/orders/findMatchingLine';
import { saveChangedCart } from '../../payment/orders/saveChangedCart';
import { TicketLoadingService } from '../../payment/TicketLoadingService';
import { DeviceDateError } from '../../payment/ticket/DeviceDateError';
import type { CartItem } from '../../sale/cart/CartItem';
import { ticketStore } from '../../sale/cart/ticketStore';
import { cartOperation } from '../../sale/operation/cartOperation';

type Refus = { readonly success: false; readonly error: string; readonly requiresMergeConfirmation?: false };

const refuse = (error: string): Refus => ({ success: false, error });

/**
 * Moves something of the cart's stored order to another table, once the order holds all that is in the cart. Without
 * an order, or without the `item` in it, nothing is stored or moved. Undefined while something else happens to the cart.
 */
export function deplacerDuPanier<R>(
  source: string,
  move: () => Promise<R>,
  item?: CartItem,
): Promise<R | Refus | undefined> {
  return cartOperation.run(async () => {
    const { currentPendingTicketId } = ticketStore.getSnapshot();
    const order = TicketLoadingService.findPendingTicketById(currentPendingTicketId);
    if (!order) return refuse(aucuneCommande(source));
    if (item && !findMatchingLine(order, item, 0)) return refuse(LIGNE_INTROUVABLE);
    try {
      await saveChangedCart();
    } catch (error) {
      console.error("Le panier n'a pas pu être enregistré avant le transfert:", error);
      const isDateWrong = error instanceof DeviceDateError;
      return refuse(
        i18n.t(isDateWrong ? 'ticket.dialogs.wrongDate.message' : 'services.ticketAction.saveError'),
      );
    }
    return move();
  });
}
