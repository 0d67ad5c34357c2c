import { usePaiementContext } from './PaiementContext';

/** Gives the function that reads the payments as they are now; the caller isn't drawn again. */
export function usePaiementGetter() {
  return usePaiementContext('usePaiementGetter').store.getSnapshot;
}
