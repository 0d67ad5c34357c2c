import { useCallback, useLayoutEffect, useMemo, useState } from 'react';
import type { GroupeUtilisateur, Permission } from '../data/records';
import { byCategory } from './byCategory';
import { UserService } from './UserService';

type Lists = {
  readonly allPermissions: readonly Permission[];
  readonly allGroups: readonly GroupeUtilisateur[];
};

/** Every permission and every group, as read when the screen was shown. */
export function useGlobalPermissions() {
  const [lists, setLists] = useState<Lists | null>(null);
  const refreshData = useCallback(() => {
    try {
      const read = { allPermissions: UserService.getAllPermissions(), allGroups: UserService.getAllGroups() };
      setLists(read);
    } catch (error) {
      console.error('Erreur lors du chargement des données globales:', error);
      setLists((former) => former ?? { allPermissions: [], allGroups: [] });
    }
  }, []);
  useLayoutEffect(refreshData, [refreshData]);

  return useMemo(() => {
    const { allPermissions, allGroups } = lists ?? { allPermissions: [], allGroups: [] };
    return {
      allPermissions,
      allGroups,
      loading: lists === null,
      getPermissionsByCategory: () => byCategory(allPermissions),
      getGroupById: (id: string) => allGroups.find((groupe) => groupe.id === id),
      getPermissionById: (id: string) => allPermissions.find((permission) => permission.id === id),
      refreshData,
    };
  }, [lists, refreshData]);
}
