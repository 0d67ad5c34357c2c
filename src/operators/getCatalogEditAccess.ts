import { CATALOG_EDIT_PERMISSIONS } from './CATALOG_EDIT_PERMISSIONS';
import type { PermissionCode } from './PermissionCode';

export type CatalogEditAccess = {
  readonly canEnter: boolean;
  readonly canCreate: boolean;
  /** Whether an edit is written here or goes through the back office. */
  readonly voie: 'local' | 'cloud' | null;
};

type Question = {
  readonly tier: 'none' | 'reporting' | 'full';
  readonly hasPermission: (code: PermissionCode) => boolean;
  readonly catalogLocked: boolean;
};

/** Whether an operator may change articles and buttons from the sale screen, and by which way. */
export function getCatalogEditAccess({ tier, hasPermission, catalogLocked }: Question): CatalogEditAccess {
  const { modifier, creer, cloud } = CATALOG_EDIT_PERMISSIONS;
  const ownedByBackOffice = tier === 'full' || catalogLocked;
  if (!hasPermission(ownedByBackOffice ? cloud : modifier)) {
    return { canEnter: false, canCreate: false, voie: null };
  }
  if (ownedByBackOffice) return { canEnter: true, canCreate: true, voie: 'cloud' };
  return { canEnter: true, canCreate: hasPermission(creer), voie: 'local' };
}
