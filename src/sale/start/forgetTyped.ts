import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { AuthService } from '../../operators/AuthService';

/**
 * What an operator typed ends with the log-out: a number on the keypad, and the comment and discount of a cart that has
 * nothing else in it. The next operator serves another guest. Returns the function that ends this.
 */
export function forgetTyped(): () => void {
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
