/*
 * Gives a component two actions that dispatch to the shared cart and then show a message through
 * the function passed in. Holding takes two dispatches in a fixed order and is refused for an
 * empty cart. The actions object stays the same for as long as showMessage does, so a caller that
 * passes a new function at every drawing gets new actions each time.
 */
import { useMemo } from 'react';
import { i18n } from '../i18n/i18n';
import type { Message } from '../ui/useMessageDialog';
import { ticketStore } from './ticketStore';

/**
 * Taking dispatch off the object is possible because it refers to its store by closure and not
 * through this.
 */
const { dispatch, getSnapshot } = ticketStore;

/** Holding the cart and taking it up again, which tell the operator what has happened. */
export function useHoldActions(showMessage: (message: Message) => void) {
  return useMemo(() => {
    function tell(message: string): void {
      showMessage({
        title: i18n.t('common.success'),
        message,
        confirmText: i18n.t('common.ok'),
        icon: 'checkmark-circle-outline',
        showCancel: false,
      });
    }
    return {
      holdTicket(): void {
        // Read at the moment of the call, so that articles added since the last drawing count,
        // without subscribing the component to the cart.
        if (!getSnapshot().hasItems) {
          showMessage({
            title: i18n.t('common.error'),
            message: i18n.t('ticket.hold.emptyCart'),
            confirmText: i18n.t('common.ok'),
            confirmButtonStyle: 'destructive',
            icon: 'alert-circle-outline',
            showCancel: false,
          });
          return;
        }
        // The second dispatch works on the cart that the first has left, as dispatch puts its
        // result in place before it returns.
        dispatch({ type: 'SAVE_HOLD_QUANTITIES' });
        dispatch({ type: 'HOLD_TICKET' });
        tell(i18n.t('ticket.hold.held'));
      },
      resumeTicket(): void {
        dispatch({ type: 'RESUME_TICKET' });
        tell(i18n.t('ticket.hold.resumed'));
      },
    };
  }, [showMessage]);
}
