import { usePaiementContext } from './PaiementContext';

/** The same object at every drawing. */
export function usePaiementActions() {
  return usePaiementContext('usePaiementActions').actions;
}
