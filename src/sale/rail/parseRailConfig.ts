import type { RailEntry } from './RailEntry';
import { SYSTEM_ACTION_BY_ID } from './SYSTEM_ACTION_BY_ID';

function isEntry(value: unknown): value is RailEntry {
  const { type, action, remiseId } = (value ?? {}) as Record<string, unknown>;
  if (type === 'system') return typeof action === 'string' && SYSTEM_ACTION_BY_ID.has(action);
  return type === 'remise' && typeof remiseId === 'string' && remiseId !== '';
}

/** The stored rail without what this register doesn't know; empty when it can't be read. */
export function parseRailConfig(text: string | null): RailEntry[] {
  try {
    const entries: unknown = JSON.parse(text || '[]');
    return Array.isArray(entries) ? entries.filter(isEntry) : [];
  } catch {
    return [];
  }
}
