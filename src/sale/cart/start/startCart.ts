import { REGISTER_EMPTIED_EVENT } from '../../../data/REGISTER_EMPTIED_EVENT';
import { deviceEvents } from '../../../platform/deviceEvents';
import { ticketStore } from '../ticketStore';
import { keepCartSaved } from './keepCartSaved';
import { loadSavedCart } from './loadSavedCart';
import { readForceProfile } from './readForceProfile';
import { showTotalLater } from './showTotalLater';

/** Brings the saved cart back and lets everything follow it that must. Returns the function that ends this. */
export function startCart(): () => void {
  const ends = [
    keepCartSaved(),
    showTotalLater(),
    readForceProfile(),
    // Its articles are gone, and its amounts may be in another currency.
    deviceEvents.on(REGISTER_EMPTIED_EVENT, () => ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} })),
  ];
  loadSavedCart();
  return () => {
    for (const end of ends) end();
  };
}
