import { useSyncExternalStore } from 'react';
import { AuthService } from './AuthService';
import type { Operator } from './Operator';

/** Who works at the register; follows each log-in, log-out and change of operator. */
export function useCurrentOperator(): Operator | null {
  return useSyncExternalStore(AuthService.onChange, AuthService.getCurrentUser);
}
