import { Emitter } from '../platform/Emitter';

const events = new Emitter<{ changed: boolean }>();
let locked = false;

/** Knows whether the back office owns the catalogue; the register then only shows it. */
export const ConfigAuthorityService = {
  isCatalogLocked(): boolean {
    return locked;
  },

  /** Takes answers of the back office as they come: only a true `true` locks. */
  setCatalogLocked(value: unknown): void {
    const next = value === true;
    if (next === locked) return;
    locked = next;
    events.emit('changed', next);
  },

  /** Hears of each change; returns the function that ends it. */
  subscribe(listener: (locked: boolean) => void): () => void {
    return events.on('changed', listener);
  },
};
