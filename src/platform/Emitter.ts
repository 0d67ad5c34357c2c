type Listener<V> = (value: V) => void;

/** Named events and those who hear them, at once and in the order in which they came. */
export class Emitter<Events extends object> {
  readonly #listeners = new Map<keyof Events, Set<Listener<never>>>();

  /** Returns the function that ends it. */
  on<E extends keyof Events>(event: E, listener: Listener<Events[E]>): () => void {
    const own: Listener<Events[E]> = (value) => listener(value);
    const listeners = this.#listeners.get(event) ?? new Set();
    this.#listeners.set(event, listeners.add(own));
    return () => {
      listeners.delete(own);
    };
  }

  isHeard(event: keyof Events): boolean {
    return (this.#listeners.get(event)?.size ?? 0) > 0;
  }

  /** A listener's failure is written to the console and keeps nothing from the others. */
  emit<E extends keyof Events>(event: E, ...[value]: Events[E] extends void ? [] : [Events[E]]): void {
    for (const listener of [...(this.#listeners.get(event) ?? [])] as Listener<typeof value>[]) {
      try {
        listener(value);
      } catch (error) {
        console.error(`A listener to "${String(event)}" failed:`, error);
      }
    }
  }
}
