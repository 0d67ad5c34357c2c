import { createContext, useContext } from 'react';
import type { paiementActions, paiementStore } from './paiementStore';

type Provided = { readonly store: typeof paiementStore; readonly actions: typeof paiementActions };

export const PaiementContext = createContext<Provided | null>(null);

/** `caller` is named to a developer who has forgotten the provider. */
export function usePaiementContext(caller: string): Provided {
  const provided = useContext(PaiementContext);
  if (!provided) throw new Error(`${caller} must be used within a PaiementProvider`);
  return provided;
}
