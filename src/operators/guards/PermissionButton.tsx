import type { ComponentProps } from 'react';
import { Touchable } from '../../ui/Touchable';
import type { Requirements } from './Requirements';
import { useAccess } from './useAccess';

type Props = Requirements & ComponentProps<typeof Touchable>;

/** A button for those who may press it; for the others there is none. */
export function PermissionButton({
  requiredPermission,
  requiredPermissions,
  requiredGroup,
  requiredGroups,
  requiredLevel,
  userId,
  ...button
}: Props) {
  const access = useAccess({
    requiredPermission,
    requiredPermissions,
    requiredGroup,
    requiredGroups,
    requiredLevel,
    userId,
  });
  return access === 'allowed' ? <Touchable {...button} /> : null;
}
