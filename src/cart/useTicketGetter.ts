import type { Cart } from './Cart';
import { TicketStoreContext, useProvided } from './ticketContexts';

/** Gives the function that reads the cart as it is now, for event handlers; the caller isn't drawn again. */
export function useTicketGetter(): () => Cart {
  return useProvided(TicketStoreContext, 'useTicketGetter').getSnapshot;
}
