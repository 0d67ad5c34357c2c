/*
 * Puts the requirements to usePermissions for one operator and joins the results into a single
 * answer.
 */
import { usePermissions } from '../usePermissions';
import type { Requirements } from './Requirements';

/** Whether the operator meets the requirements; "loading" until that is known. */
export function useAccess(requirements: Requirements): 'loading' | 'allowed' | 'refused' {
  const { requiredPermission, requiredPermissions = [], requiredGroup, requiredGroups = [] } = requirements;
  const access = usePermissions(requirements.userId);
  if (access.loading) return 'loading';
  // A requirement that wasn't given counts as met. The length test matters for requiredGroups: an
  // empty list would otherwise ask for one group out of none.
  const isAllowed =
    (requiredPermission === undefined || access.hasPermission(requiredPermission)) &&
    access.hasAllPermissions(requiredPermissions) &&
    (requiredGroup === undefined || access.isInGroup(requiredGroup)) &&
    (requiredGroups.length === 0 || access.isInAnyGroup(requiredGroups)) &&
    (requirements.requiredLevel === undefined || access.isInSpecificGroup('Manager'));
  return isAllowed ? 'allowed' : 'refused';
}
