import { keepCartSaved } from './keepCartSaved';
import { loadSavedCart } from './loadSavedCart';
import { readForceProfile } from './readForceProfile';
import { showTotalLater } from './showTotalLater';

/** Brings the saved cart back and lets everything follow it that must. Returns the function that ends this. */
export function startCart(): () => void {
  const ends = [keepCartSaved(), showTotalLater(), readForceProfile()];
  loadSavedCart();
  return () => {
    for (const end of ends) end();
  };
}
