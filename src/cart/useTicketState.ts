import { useSyncExternalStore } from 'react';
import type { Cart } from './Cart';
import { TicketStoreContext, useProvided } from './ticketContexts';

/** The whole cart; the caller is drawn again at its every change. */
export function useTicketState(): Cart {
  const store = useProvided(TicketStoreContext, 'useTicketState');
  return useSyncExternalStore(store.subscribe, store.getSnapshot);
}
