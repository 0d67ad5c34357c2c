/*
 * A missing rail is written as '[]', which reads back as empty.
 */
import type { RailEntry } from './RailEntry';

export function serializeRailConfig(entries: readonly RailEntry[] | null | undefined): string {
  return JSON.stringify(entries ?? []);
}
