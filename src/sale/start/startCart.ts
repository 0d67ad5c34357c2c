import { keepCartSaved } from '../../cart/start/keepCartSaved';
import { readForceProfile } from '../../cart/start/readForceProfile';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { followCart } from '../../customer_display/followCart';
import { AuthService } from '../../operators/AuthService';
import { onceRead } from '../../payment/dialog/successCard';
import { followLostPayments } from './followLostPayments';
import { followOpenOrder } from './followOpenOrder';
import { loadSavedCart } from './loadSavedCart';

/** Brings the saved cart back and lets everything follow it that must. Returns the function that ends this. */
export function startCart(): () => void {
  const ends = [
    keepCartSaved(),
    followCart(onceRead),
    readForceProfile(),
    followOpenOrder(),
    followLostPayments(),
    forgetTyped(),
  ];
  void loadSavedCart();
  return () => {
    for (const end of ends) end();
  };
}

/**
 * What an operator typed ends with the log-out: a number on the keypad, and the comment and discount of a cart that has
 * nothing else in it. The next operator serves another guest. Returns the function that ends this.
 */
function forgetTyped(): () => void {
  let operator = AuthService.getCurrentUser()?.id;
  return AuthService.onChange(() => {
    const former = operator;
    operator = AuthService.getCurrentUser()?.id;
    if (!former || former === operator) return;
    const { hasItems, currentPendingTicketId, numericInput, note, remiseGlobale } = ticketStore.getSnapshot();
    if (numericInput) ticketActions.clearNumericInput();
    if (hasItems || currentPendingTicketId) return;
    if (note) ticketActions.setNote(null);
    if (remiseGlobale) ticketActions.setRemiseGlobale(null);
  });
}
