import { useEffect, useReducer, useState } from 'react';
import { RealmService } from '../../data/RealmService';
import type { Operator } from '../Operator';
import { UserInitializationService } from '../UserInitializationService';
import { UserService } from '../UserService';

/** So long until the next try, when the device couldn't be reached. */
const PAUSE = 1000;

async function readActive(): Promise<readonly Operator[]> {
  if (!RealmService.isReady()) await RealmService.init();
  if (UserInitializationService.needsInitialization()) {
    await UserInitializationService.initializeGroupsAndPermissionsOnly().catch(() => {});
  }
  return UserService.getAllUsers().filter(({ actif }) => actif);
}

/** Those who may log in, as read when the screen opened; null until then. */
export function useActiveOperators() {
  const [operators, setOperators] = useState<readonly Operator[] | null>(null);
  const [readings, reload] = useReducer((count: number) => count + 1, 0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each reading that is asked for runs once
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    readActive().then(setOperators, (error) => {
      console.error('Erreur lors du chargement des utilisateurs:', error);
      timer = setTimeout(reload, PAUSE);
    });
    return () => clearTimeout(timer);
  }, [readings]);
  return { operators, reload };
}
