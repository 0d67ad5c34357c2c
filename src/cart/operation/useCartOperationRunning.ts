import { useSyncExternalStore } from 'react';
import { cartOperation } from './cartOperation';

/** Controls that start or disturb a cart operation take no presses while this is true. */
export function useCartOperationRunning(): boolean {
  return useSyncExternalStore(cartOperation.subscribe, cartOperation.isRunning);
}
