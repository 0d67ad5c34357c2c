import { abandonnerPanier } from '../cart/operation/abandonnerPanier';
import { whenPaymentAllows } from '../cart/operation/whenPaymentAllows';
import { hasUnstoredMoney, whyCartStays } from '../cart/paiements/hasUnstoredMoney';
import { AuthService } from '../operators/AuthService';

/** Empties the cart and logs the operator out, once the sale whose payment has begun is stored; `tell` hears of a wait. */
export function leaveWork(tell: (why: ReturnType<typeof whyCartStays>) => void = () => {}): Promise<void> {
  return new Promise((left) => {
    whenPaymentAllows(
      () => !hasUnstoredMoney(),
      () => {
        abandonnerPanier();
        void AuthService.logout().then(() => left());
      },
      () => tell(whyCartStays()),
    );
  });
}
