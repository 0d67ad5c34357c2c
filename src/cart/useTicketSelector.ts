import { useSyncExternalStoreWithSelector } from 'use-sync-external-store/with-selector';
import type { Cart } from './Cart';
import { TicketStoreContext, useProvided } from './ticketContexts';

/**
 * One value taken from the cart; the caller is drawn again only when it changes. To select several at once,
 * give `shallowEqual`.
 */
export function useTicketSelector<V>(
  selector: (cart: Cart) => V,
  isEqual: (a: V, b: V) => boolean = Object.is,
): V {
  const { subscribe, getSnapshot } = useProvided(TicketStoreContext, 'useTicketSelector');
  return useSyncExternalStoreWithSelector(subscribe, getSnapshot, getSnapshot, selector, isEqual);
}
