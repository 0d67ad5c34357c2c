import type { PermissionCode } from '../PermissionCode';

/** What an operator needs to see something; all that is given must hold. Without any, everybody sees it. */
export type Requirements = {
  requiredPermission?: PermissionCode;
  /** All of them. */
  requiredPermissions?: readonly PermissionCode[];
  /** Exactly as the operator's record names the group. */
  requiredGroup?: string;
  /** One of them. */
  requiredGroups?: readonly string[];
  /** Shown when refused. Whatever it says, only the group named "Manager" has it. */
  requiredLevel?: string | number;
  /** The operator to test. */
  userId?: string | null;
};
