import { useMemo, useSyncExternalStore } from 'react';
import { usePaiementContext } from './PaiementContext';

/** The payments and everything that can be done to them; draws the caller again at each change. */
export function usePaiement() {
  const { store, actions } = usePaiementContext('usePaiement');
  const state = useSyncExternalStore(store.subscribe, store.getSnapshot);
  return useMemo(() => ({ ...state, ...actions }), [state, actions]);
}
