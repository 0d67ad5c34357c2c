import { useSyncExternalStore } from 'react';
import { followTypes } from '../data/followTypes';
import { AuthService } from './AuthService';
import type { Operator } from './Operator';

const followRecords = followTypes('Utilisateur', 'GroupeUtilisateur');

function follow(listener: () => void): () => void {
  const ends = [AuthService.onChange(listener), followRecords(listener)];
  return () => {
    for (const end of ends) end();
  };
}

/** Who works at the register; follows each change of operator, and each of that operator's name and group. */
export function useCurrentOperator(): Operator | null {
  return useSyncExternalStore(follow, AuthService.getCurrentUser);
}
