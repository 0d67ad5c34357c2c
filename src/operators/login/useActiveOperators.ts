import { useCallback, useEffect, useState } from 'react';
import { RealmService } from '../../data/RealmService';
import type { Operator } from '../Operator';
import { UserInitializationService } from '../UserInitializationService';
import { UserService } from '../UserService';

async function readActive(): Promise<readonly Operator[]> {
  try {
    await RealmService.init();
    if (UserInitializationService.needsInitialization()) {
      await UserInitializationService.initializeGroupsAndPermissionsOnly();
    }
    return UserService.getAllUsers().filter(({ actif }) => actif);
  } catch (error) {
    console.error('Erreur lors du chargement des utilisateurs:', error);
    return [];
  }
}

/** Those who may log in, as read when the screen opened; null until then. */
export function useActiveOperators() {
  const [operators, setOperators] = useState<readonly Operator[] | null>(null);
  const reload = useCallback(() => void readActive().then(setOperators), []);
  useEffect(reload, [reload]);
  return { operators, reload };
}
