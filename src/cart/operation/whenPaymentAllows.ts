import { paiementStore } from '../paiements/paiementStore';
import { cartOperation } from './cartOperation';

/** Acts once the cart is free and its payments are as they must be for that; `onWait` is called if they aren't yet. */
export function whenPaymentAllows(isAllowed: () => boolean, act: () => void, onWait = () => {}): void {
  cartOperation.whenFree(() => {
    if (isAllowed()) return act();
    onWait();
    const end = paiementStore.subscribe(() => {
      end();
      whenPaymentAllows(isAllowed, act);
    });
  });
}
