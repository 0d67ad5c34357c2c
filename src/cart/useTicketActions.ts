import { TicketActionsContext, useProvided } from './ticketContexts';

/** The same object at every drawing. */
export function useTicketActions() {
  return useProvided(TicketActionsContext, 'useTicketActions');
}
