import { paiementActions } from '../../cart/paiements/paiementStore';
import { keepCartSaved } from '../../cart/start/keepCartSaved';
import { readForceProfile } from '../../cart/start/readForceProfile';
import { ticketStore } from '../../cart/ticketStore';
import { followCart } from '../../customer_display/followCart';
import { REGISTER_EMPTIED_EVENT } from '../../data/REGISTER_EMPTIED_EVENT';
import { deviceEvents } from '../../platform/deviceEvents';
import { followOpenOrder } from './followOpenOrder';
import { loadSavedCart } from './loadSavedCart';

/** Brings the saved cart back and lets everything follow it that must. Returns the function that ends this. */
export function startCart(): () => void {
  const ends = [
    keepCartSaved(),
    followCart(),
    readForceProfile(),
    followOpenOrder(),
    // Its articles are gone, and its amounts may be in another currency.
    deviceEvents.on(REGISTER_EMPTIED_EVENT, () => {
      ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} });
      paiementActions.resetPaiements();
    }),
  ];
  loadSavedCart();
  return () => {
    for (const end of ends) end();
  };
}
