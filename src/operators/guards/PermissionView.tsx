import type { ReactNode } from 'react';
import type { Requirements } from './Requirements';
import { useAccess } from './useAccess';

type Props = Requirements & { children?: ReactNode; fallback?: ReactNode };

/** A part of a screen for those who may use it. */
export function PermissionView({ children, fallback = null, ...requirements }: Props) {
  return useAccess(requirements) === 'allowed' ? children : fallback;
}
