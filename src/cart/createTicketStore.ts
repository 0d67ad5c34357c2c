export type TicketStore<V> = {
  readonly getSnapshot: () => V;
  /** Returns the function that ends the subscription. */
  readonly subscribe: (listener: () => void) => () => void;
  /** Replaces the value without telling anyone. */
  readonly publier: (value: V) => void;
  readonly notifier: () => void;
};

/** Holds one value and those who want to hear of its changes. */
export function createTicketStore<V>(initial: V): TicketStore<V> {
  const listeners = new Set<() => void>();
  let current = initial;
  return {
    getSnapshot: () => current,
    subscribe(listener) {
      const own = () => listener();
      listeners.add(own);
      return () => {
        listeners.delete(own);
      };
    },
    publier(value) {
      current = value;
    },
    notifier() {
      for (const listener of [...listeners]) listener();
    },
  };
}
