import { abandonnerPanier } from '../cart/operation/abandonnerPanier';
import { cartOperation } from '../cart/operation/cartOperation';
import { hasUnstoredMoney } from '../cart/paiements/hasUnstoredMoney';
import { paiementStore } from '../cart/paiements/paiementStore';
import { AuthService } from '../operators/AuthService';

/** Calls back once the cart is free and all money in it is stored. */
function whenMoneyIsStored(leave: () => void): void {
  cartOperation.whenFree(() => {
    if (!hasUnstoredMoney()) return leave();
    const end = paiementStore.subscribe(() => {
      end();
      whenMoneyIsStored(leave);
    });
  });
}

/** Empties the cart and logs the operator out, once the sale whose payment has begun is stored. */
export function leaveWork(): Promise<void> {
  return new Promise((left) => {
    whenMoneyIsStored(() => {
      abandonnerPanier();
      void AuthService.logout().then(() => left());
    });
  });
}
