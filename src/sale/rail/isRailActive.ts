import type { RailEntry } from './RailEntry';

/** An empty rail shows only to those who can fill it. */
export function isRailActive({
  entries,
  canConfigure,
}: {
  readonly entries: readonly RailEntry[];
  readonly canConfigure: boolean;
}): boolean {
  return canConfigure || entries.length > 0;
}
