type Listener = (locked: boolean) => void;

const listeners = new Set<Listener>();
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
    for (const listener of [...listeners]) {
      try {
        listener(next);
      } catch {
        // One listener's failure is no reason to keep the change from the others.
      }
    }
  },

  /** Hears of each change; returns the function that ends it. */
  subscribe(listener: Listener): () => void {
    const own: Listener = (value) => listener(value);
    listeners.add(own);
    return () => listeners.delete(own);
  },
};
