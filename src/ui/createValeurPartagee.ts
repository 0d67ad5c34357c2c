export type ValeurPartagee<V> = {
  readonly get: () => V;
  /** Takes the next value, or a function that makes it from the present one. */
  readonly set: (next: V | ((present: V) => V)) => void;
  /** Hears of real changes only; returns the function that ends it. */
  readonly subscribe: (listener: () => void) => () => void;
};

/** One value that a screen shares with what lies deep in it, without being drawn again itself. */
export function createValeurPartagee<V>(initial: V): ValeurPartagee<V> {
  const listeners = new Set<() => void>();
  let value = initial;
  return {
    get: () => value,
    set(next) {
      const changed = typeof next === 'function' ? (next as (present: V) => V)(value) : next;
      if (Object.is(changed, value)) return;
      value = changed;
      for (const listener of [...listeners]) listener();
    },
    subscribe(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}
