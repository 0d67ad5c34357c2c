import { TicketActionsContext } from './TicketActionsContext';
import { useProvided } from './useProvided';

/** The same object at every drawing. */
export function useTicketActions() {
  return useProvided(TicketActionsContext, 'useTicketActions');
}
