import { AuthService } from '../operators/AuthService';
import { successCard } from '../payment/dialog/successCard';
import { abandonnerPanier } from '../sale/operation/abandonnerPanier';
import { cartOperation } from '../sale/operation/cartOperation';

/** Empties the cart and logs the operator out, once a payment under way has ended. */
export function leaveWork(): Promise<void> {
  return new Promise((left) => {
    cartOperation.whenFree(() => {
      successCard.close();
      abandonnerPanier();
      void AuthService.logout().then(() => left());
    });
  });
}
