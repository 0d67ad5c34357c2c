import type { ReactNode } from 'react';
import { PaiementContext } from '../cart/paiements/PaiementContext';
import { paiementActions, paiementStore } from '../cart/paiements/paiementStore';

const provided = { store: paiementStore, actions: paiementActions };

/** Gives the payments being collected to every screen below, for as long as the register runs. */
export function PaiementProvider({ children }: { children?: ReactNode }) {
  return <PaiementContext value={provided}>{children}</PaiementContext>;
}
