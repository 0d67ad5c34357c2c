/*
 * Tells whether an operator's group holds the right to manage operators; when findGroup finds no
 * group, the answer is no.
 */
import type { Utilisateur } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';
import { findGroup } from './findGroup';
import type { PermissionCode } from './PermissionCode';

const MANAGE: PermissionCode = 'UTILISATEURS_GERER';

export function mayManageOperators(realm: ObjectStore, { groupeId }: Pick<Utilisateur, 'groupeId'>): boolean {
  return findGroup(realm, groupeId)?.permissions.some(({ id }) => id === MANAGE) ?? false;
}
