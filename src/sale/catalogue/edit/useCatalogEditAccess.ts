import { useMemo } from 'react';
import { useBoSyncTier } from '../../../cloud/useBoSyncTier';
import { useCatalogLock } from '../../../data/useCatalogLock';
import { type CatalogEditAccess, getCatalogEditAccess } from '../../../operators/getCatalogEditAccess';
import { useCurrentOperator } from '../../../operators/useCurrentOperator';
import { usePermissions } from '../../../operators/usePermissions';

/** Whether whoever works at the register may change the catalogue from the sale screen, and by which way. */
export function useCatalogEditAccess(): CatalogEditAccess {
  const { tier } = useBoSyncTier();
  const catalogLocked = useCatalogLock();
  const { hasPermission } = usePermissions(useCurrentOperator()?.id);
  return useMemo(
    () => getCatalogEditAccess({ tier, hasPermission, catalogLocked }),
    [tier, hasPermission, catalogLocked],
  );
}
