import { cartOperation } from './operation/cartOperation';
import { hasUnstoredMoney } from './paiements/hasUnstoredMoney';
import { paiementStore } from './paiements/paiementStore';
import { ticketStore } from './ticketStore';

/** Between two sales the cart is empty for a moment, too. */
const REST = 3000;

/** A refund or a payment has an empty cart, too. */
export const isCartAtRest = () =>
  !ticketStore.getSnapshot().hasItems && !cartOperation.isRunning() && !hasUnstoredMoney();

/** For what interrupts the sale without having been asked for here: resolves at once, or when the cart rests. */
export function whenCartIsEmpty(): Promise<void> {
  if (isCartAtRest()) return Promise.resolve();
  return new Promise((resolve) => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const look = () => {
      clearTimeout(timer);
      timer = isCartAtRest() ? setTimeout(end, REST) : undefined;
    };
    const stops = [ticketStore, cartOperation, paiementStore].map(({ subscribe }) => subscribe(look));
    const end = () => {
      for (const stop of stops) stop();
      resolve();
    };
  });
}
