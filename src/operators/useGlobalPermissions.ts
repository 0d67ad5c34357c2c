/*
 * Reads permissions and groups into sorted lists of plain objects, and hands them to a component
 * with a few lookups over them.
 */
import { useMemo } from 'react';
import { remembered } from '../data/remembered';
import { useRemembered } from '../data/useRemembered';
import { byCategory } from './byCategory';

/**
 * Copies the named fields, so a component holds plain values and not the store's own records.
 */
const everything = remembered(['Permission', 'GroupeUtilisateur'], (realm) => ({
  allPermissions: Array.from(
    realm.all('Permission').sortBy('categorie'),
    ({ id, nom, description, categorie, actif }) => ({ id, nom, description, categorie, actif }),
  ),
  allGroups: Array.from(
    realm.all('GroupeUtilisateur').sortBy('nom'),
    ({ id, nom, description, couleur, actif }) => ({ id, nom, description, couleur, actif }),
  ),
}));

/** Every permission and every group. */
export function useGlobalPermissions() {
  const lists = useRemembered(everything);
  // The same object is returned until the lists change, so it can stand in a dependency list.
  return useMemo(
    () => ({
      ...lists,
      loading: false,
      getPermissionsByCategory: () => byCategory(lists.allPermissions),
      // Undefined when no group has this id.
      getGroupById: (id: string) => lists.allGroups.find((groupe) => groupe.id === id),
      getPermissionById: (id: string) => lists.allPermissions.find((permission) => permission.id === id),
      refreshData: everything.forget,
    }),
    [lists],
  );
}
