/*
 * Reads an operator's record and rights into one plain value, and answers questions about rights
 * and groups from that value alone. A change in the store shows only after refreshPermissions or a
 * change of operator. The value carries the id it was read for, and comparing it with the wanted
 * id tells whether the answers may be used yet.
 */
import { useCallback, useLayoutEffect, useMemo, useState } from 'react';
import type { Permission } from '../data/records';
import { byCategory } from './byCategory';
import type { Operator } from './Operator';
import type { PermissionCode } from './PermissionCode';
import { UserService } from './UserService';

type Access = {
  readonly userId: string | undefined;
  /**
   * Plain copies, detached from what UserService returns.
   */
  readonly permissions: readonly Pick<Permission, 'id' | 'nom' | 'categorie'>[];
  readonly user: Pick<Operator, 'id' | 'nom' | 'prenom' | 'groupeId' | 'groupe'> | null;
};

const NO_ACCESS: Access = { userId: undefined, permissions: [], user: null };

function readAccess(userId: string | undefined): Access {
  if (!userId) return NO_ACCESS;
  try {
    const user = UserService.getUserById(userId);
    const permissions = UserService.getUserPermissions(userId);
    return {
      userId,
      permissions: permissions.map(({ id, nom, categorie }) => ({ id, nom, categorie })),
      user: user && {
        id: user.id,
        nom: user.nom,
        prenom: user.prenom,
        groupeId: user.groupeId,
        groupe: user.groupe,
      },
    };
  } catch (error) {
    console.error('Erreur lors du chargement des permissions:', error);
    // The id is kept although nothing could be read: loading ends, and the checks answer from an
    // empty list instead of waiting forever.
    return { ...NO_ACCESS, userId };
  }
}

function checksOf({ permissions, user }: Access) {
  const hasPermission = (code: PermissionCode) => permissions.some(({ id }) => id === code);
  /** By the group id exactly as the operator's record has it. */
  const isInGroup = (groupId: string) => user?.groupeId === groupId;
  // Also what isInSpecificGroup compares with, so an operator without a group goes by this text
  // there.
  const getUserGroupName = () => user?.groupe?.nom ?? 'Aucun groupe';
  return {
    permissions,
    user,
    hasPermission,
    hasAnyPermission: (codes: readonly PermissionCode[]) => codes.some(hasPermission),
    // An empty list of codes gives true here, but false in hasAnyPermission.
    hasAllPermissions: (codes: readonly PermissionCode[]) => codes.every(hasPermission),
    hasPermissionInCategory: (category: string) =>
      permissions.some(({ categorie }) => categorie === category),
    getPermissionsByCategory: () => byCategory(permissions),
    isInGroup,
    isInAnyGroup: (groupIds: readonly string[]) => groupIds.some(isInGroup),
    getUserGroupName,
    isInSpecificGroup: (name: string) => getUserGroupName() === name,
  };
}

/**
 * What one operator may do, as read when the screen was shown or got another operator. Every check says no while
 * `loading` is true.
 */
export function usePermissions(userId?: string | null) {
  // Null and an empty id become undefined, which equals the id in NO_ACCESS: without an operator
  // nothing is loading, even in the first render.
  const wanted = userId || undefined;
  const [read, setRead] = useState(NO_ACCESS);
  const refreshPermissions = useCallback(() => setRead(readAccess(wanted)), [wanted]);
  // Before the screen is painted: nobody sees the waiting text of a guard that needn't wait.
  useLayoutEffect(refreshPermissions, [refreshPermissions]);

  // When the operator changes, the first render still holds the rights of the one before; the ids
  // differ, so those rights aren't used.
  const loading = read.userId !== wanted;
  return useMemo(
    () => ({
      ...checksOf(loading ? NO_ACCESS : read),
      loading,
      refreshPermissions,
    }),
    [read, loading, refreshPermissions],
  );
}
