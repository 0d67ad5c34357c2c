import type { ReactNode } from 'react';
import { PaiementContext } from '../cart/paiements/PaiementContext';
import { paiementActions, paiementStore } from '../cart/paiements/paiementStore';
import { AutoFinalizeModal } from './dialog/AutoFinalizeModal';

const provided = { store: paiementStore, actions: paiementActions };

/** Gives the payments being collected to every screen below, for as long as the register runs, and says what was paid. */
export function PaiementProvider({ children }: { children?: ReactNode }) {
  return (
    <PaiementContext value={provided}>
      {children}
      <AutoFinalizeModal />
    </PaiementContext>
  );
}
