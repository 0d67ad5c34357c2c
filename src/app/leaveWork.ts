import { AuthService } from '../operators/AuthService';
import { paiementActions } from '../payment/collected/paiementStore';
import { successCard } from '../payment/dialog/successCard';
import { ticketActions } from '../sale/cart/ticketActions';
import { cartOperation } from '../sale/operation/cartOperation';

/**
 * Empties the cart and logs the operator out, once a payment under way has ended. A customer display that doesn't
 * answer stops neither.
 */
export function leaveWork(): Promise<void> {
  return new Promise((left) => {
    cartOperation.whenFree(() => {
      successCard.close();
      ticketActions.clearCart().catch(() => {});
      paiementActions.resetPaiements();
      void AuthService.logout().then(() => left());
    });
  });
}
