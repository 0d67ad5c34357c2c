import { cartOperation } from '../../cart/operation/cartOperation';
import { retirerDuPanier } from '../../cart/operation/retirerDuPanier';
import { hasMoney } from '../../cart/paiements/hasUnstoredMoney';
import { ticketStore } from '../../cart/ticketStore';
import type { ModePaiement } from '../../data/records';
import { uncalledCourses } from '../../payment/courses/uncalledCourses';
import { CurrencyConversionService } from '../../payment/currency/CurrencyConversionService';
import { showSuccess } from '../../payment/dialog/successCard';
import type { TicketFinalise } from '../../payment/finalising/toTicket';
import { hasChanged, ordersOfCart } from '../../payment/moves/ordersOfCart';
import { TicketFinalizationService } from '../../payment/TicketFinalizationService';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { askToTellKitchen } from '../../printing/kitchenNotices';
import { nameOfOrder } from '../../tickets/orders/nameOfOrder';

const { isForeignCurrencyPayment } = CurrencyConversionService;

export type PaiementRapide =
  /** Stored; the cart is empty. */
  | { readonly issue: 'paye' }
  /** Only the payment dialog can go on: with this mode, at a terminal or in foreign cash, or with the money taken so far. */
  | { readonly issue: 'dialogue'; readonly mode: ModePaiement | null }
  | { readonly issue: 'sansMode' }
  /** Nothing is stored, and the cart is as it was. */
  | { readonly issue: 'echec'; readonly error: unknown };

/**
 * Pays the whole cart in one tap, and shows the card of the sale unless that has to be brief. Null when there is nothing
 * to pay, or while something else happens to the cart.
 */
export async function effectuerPaiementRapide(isBrief = false): Promise<PaiementRapide | null> {
  const outcome = await cartOperation.run(async (): Promise<PaiementRapide | null> => {
    const cart = ticketStore.getSnapshot();
    if (!cart.hasItems) return null;
    if (hasMoney()) return { issue: 'dialogue', mode: null };
    const modePaiement = ModePaiementService.getQuickPaymentMode();
    if (!modePaiement) return { issue: 'sansMode' };
    if (ModePaiementService.isTpeEnabled(modePaiement) || isForeignCurrencyPayment(modePaiement))
      return { issue: 'dialogue', mode: modePaiement };
    const uncalled = uncalledCourses(cart);
    let sale: TicketFinalise;
    try {
      // So the operator sees what is left to pay before it is taken.
      if (ordersOfCart().some(hasChanged)) return { issue: 'dialogue', mode: null };
      const { items, total, tax, subtotal, cartId, currentPendingTicketId, tableNumber } = cart;
      const { montantRemise, note } = cart;
      sale = await TicketFinalizationService.finalizeTicketWithSinglePayment({
        items,
        total,
        tax,
        subtotal,
        cartId,
        currentPendingTicketId,
        tableNumber,
        montantRemise,
        note,
        modePaiement,
      });
    } catch (error) {
      console.error('Erreur lors du paiement rapide:', error);
      return { issue: 'echec', error };
    }
    retirerDuPanier(cart);
    // At once: as long as it is in view, the guest reads what was sold.
    if (!isBrief) showSuccess(cart.total);
    askToTellKitchen({ why: 'neverCalled', what: uncalled, order: nameOfOrder(sale), isRoutine: true });
    return { issue: 'paye' };
  });
  return outcome ?? null;
}
