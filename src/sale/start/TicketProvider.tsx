/*
 * Puts the cart's store and its actions into two contexts and starts the cart once mounted.
 * Messages from the hold actions appear in a dialog drawn after the children.
 */
import { type ReactNode, useEffect, useMemo } from 'react';
import { ticketActions } from '../../cart/ticketActions';
import { TicketActionsContext, TicketStoreContext } from '../../cart/ticketContexts';
import { ticketStore } from '../../cart/ticketStore';
import { useHoldActions } from '../../cart/useHoldActions';
import { useMessageDialog } from '../../ui/useMessageDialog';
import { startCart } from './startCart';

/** Gives the open cart to every screen below, for as long as the register runs. */
export function TicketProvider({ children }: { children?: ReactNode }) {
  const { showMessage, messageDialog } = useMessageDialog();
  const holdActions = useHoldActions(showMessage);
  // Hold actions win where names coincide. The memo keeps the object the same between drawings, so
  // that users of the context aren't drawn again for nothing.
  const actions = useMemo(() => ({ ...ticketActions, ...holdActions }), [holdActions]);
  useEffect(startCart, []);
  return (
    <TicketStoreContext value={ticketStore}>
      <TicketActionsContext value={actions}>
        {children}
        {messageDialog}
      </TicketActionsContext>
    </TicketStoreContext>
  );
}
