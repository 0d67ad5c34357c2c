import { createValeurPartagee } from '../../ui/createValeurPartagee';

/** At most one thing at a time happens to the cart that waits for the disk, a printer or another register. */
class CartOperation {
  readonly #running = createValeurPartagee(false);
  readonly #waiting: (() => unknown)[] = [];

  readonly isRunning = this.#running.get;
  /** For `useSyncExternalStore`; returns the function that ends it. */
  readonly subscribe = this.#running.subscribe;

  /**
   * Runs the operation unless another one runs: then it does nothing and answers undefined. The cart is free again
   * however the operation ends; its error reaches the caller.
   */
  async run<V>(operation: () => Promise<V>): Promise<V | undefined> {
    if (this.isRunning()) return undefined;
    this.#running.set(true);
    try {
      return await operation();
    } finally {
      this.#running.set(false);
      this.#goOn();
    }
  }

  /** Does at once, or as soon as the running operation has ended, what must not be lost: a scan, a lost table. */
  whenFree(action: () => unknown): void {
    this.#waiting.push(action);
    this.#goOn();
  }

  #goOn(): void {
    while (!this.isRunning()) {
      const action = this.#waiting.shift();
      if (!action) return;
      try {
        const result = action();
        if (result instanceof Promise) result.catch(report);
      } catch (error) {
        report(error);
      }
    }
  }
}

function report(error: unknown): void {
  console.error('[vente] une action en attente du panier a échoué:', error);
}

export const cartOperation = new CartOperation();
