/*
 * Keeps one map from locked table to the name of the register holding it, rebuilt at each lock
 * change and shared by all components using the hook.
 */
import { useSyncExternalStore } from 'react';
import { MultiCaisseSyncService } from './MultiCaisseSyncService';

const read = (): ReadonlyMap<string, string> =>
  new Map(
    [...MultiCaisseSyncService.lockedTables].map(([table, { deviceName }]) => [table, deviceName ?? '']),
  );

let holders = read();
MultiCaisseSyncService.on('tableLockChange', () => {
  holders = read();
});

const subscribe = (listener: () => void) => MultiCaisseSyncService.on('tableLockChange', listener);

/** The tables that other registers hold, with the names of these registers. */
export function useTableHolders(): ReadonlyMap<string, string> {
  // React compares snapshots by identity: a new map per call would render without end.
  return useSyncExternalStore(subscribe, () => holders);
}
