import { useSyncExternalStore } from 'react';
import type { ValeurPartagee } from './createValeurPartagee';

/** The present value; whoever reads it is drawn again when it changes. */
export function useValeurPartagee<V>({ subscribe, get }: ValeurPartagee<V>): V {
  return useSyncExternalStore(subscribe, get);
}
