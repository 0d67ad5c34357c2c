/*
 * Supplies the store and the merged actions through two contexts, and starts the cart once
 * mounted. The dialog for messages of the hold actions is drawn after the children.
 */
import { type ReactNode, useEffect, useMemo } from 'react';
import { useMessageDialog } from '../../ui/useMessageDialog';
import { startCart } from './start/startCart';
import { ticketActions } from './ticketActions';
import { TicketActionsContext, TicketStoreContext } from './ticketContexts';
import { ticketStore } from './ticketStore';
import { useHoldActions } from './useHoldActions';

/** Gives the open cart to every screen below, for as long as the register runs. */
export function TicketProvider({ children }: { children?: ReactNode }) {
  const { showMessage, messageDialog } = useMessageDialog();
  const holdActions = useHoldActions(showMessage);
  // Keeps its identity as long as `holdActions` does, which spares consumers a render. On equal
  // names the hold action wins.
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
