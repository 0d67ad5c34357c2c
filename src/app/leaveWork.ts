import { abandonnerPanier } from '../cart/operation/abandonnerPanier';
import { cartOperation } from '../cart/operation/cartOperation';
import { AuthService } from '../operators/AuthService';
import { successCard } from '../payment/dialog/successCard';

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
