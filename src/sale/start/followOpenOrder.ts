import { cartOperation } from '../../cart/operation/cartOperation';
import { hasDoubtfulPayment } from '../../cart/paiements/hasUnstoredMoney';
import { RealmService } from '../../data/RealmService';
import { followOrders } from '../../payment/moves/followOrders';
import { joinOpenCart } from '../../payment/moves/joinOpenCart';
import { topLayer } from '../../ui/layers/topLayer';

/** Lets the open cart follow what other registers change in its orders. Returns the function that ends it. */
export function followOpenOrder(): () => void {
  let isLeaving = false;

  /** What was taken for an order that is over is stored first. A commit that is just being heard of must end before. */
  async function leave(): Promise<void> {
    isLeaving = true;
    try {
      await cartOperation.run(() => Promise.resolve().then(followOrders));
    } finally {
      isLeaving = false;
    }
  }

  const fail = (error: unknown) => console.error('Le panier ne suit pas sa commande:', error);
  const join = () => {
    // Nothing changes under a finger, nor while money is taken.
    if (isLeaving || !RealmService.isReady() || topLayer.get() || cartOperation.isRunning()) return;
    try {
      if (!joinOpenCart() && !hasDoubtfulPayment()) leave().catch(fail);
    } catch (error) {
      fail(error);
    }
  };
  const ends = [topLayer.subscribe(join), cartOperation.subscribe(join)];
  let isOver = false;
  void RealmService.whenReady().then(() => {
    if (!isOver) ends.push(RealmService.getReadable().all('SuiviTicket').listen(join));
  });
  return () => {
    isOver = true;
    for (const end of ends) end();
  };
}
