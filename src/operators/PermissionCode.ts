/*
 * Derives the union of permission codes from the keys of the table, for the type checker alone.
 */
import type { PERMISSIONS } from './PERMISSIONS';

export type PermissionCode = keyof typeof PERMISSIONS;
