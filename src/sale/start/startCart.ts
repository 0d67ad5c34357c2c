import { keepCartSaved } from '../../cart/start/keepCartSaved';
import { readForceProfile } from '../../cart/start/readForceProfile';
import { followCart } from '../../customer_display/followCart';
import { onceRead } from '../../payment/dialog/successCard';
import { followFormerDoubts } from './followFormerDoubts';
import { followOpenOrder } from './followOpenOrder';
import { forgetTyped } from './forgetTyped';
import { loadSavedCart } from './loadSavedCart';

/** Brings the saved cart back and lets everything follow it that must. Returns the function that ends this. */
export function startCart(): () => void {
  const ends = [
    keepCartSaved(),
    followCart(onceRead),
    readForceProfile(),
    followOpenOrder(),
    followFormerDoubts(),
    forgetTyped(),
  ];
  void loadSavedCart();
  return () => {
    for (const end of ends) end();
  };
}
