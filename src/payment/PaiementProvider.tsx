import type { ReactNode } from 'react';

/** Gives the payments being collected to every screen below. None can be collected yet. */
export function PaiementProvider({ children }: { children: ReactNode }) {
  return children;
}
