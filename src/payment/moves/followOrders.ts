import { hasDoubtfulPayment } from '../../cart/paiements/hasUnstoredMoney';
import { joinOpenCart } from './joinOpenCart';
import { storeGivenBack } from './storeGivenBack';
import { storeMoneyOnOrder } from './storeMoneyOnOrder';

/**
 * Lets the open cart follow its orders, also out of the last one: money that was taken for it stays there until it is
 * given back. Waits for nothing else. As long as nobody knows whether a payment was made, the cart stays.
 */
export async function followOrders(): Promise<void> {
  if (joinOpenCart() || hasDoubtfulPayment()) return;
  await storeGivenBack();
  if (joinOpenCart()) return;
  await storeMoneyOnOrder();
  joinOpenCart();
}
