import type { RailEntry } from '../RailEntry';

/** Tells what an entry puts on the rail; each thing stands there once. */
export const railEntryKey = (entry: RailEntry): string =>
  entry.type === 'system' ? `system:${entry.action}` : `remise:${entry.remiseId}`;
