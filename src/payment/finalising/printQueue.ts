import { plafonner } from '../../printing/plafonner';

const running = new Set<Promise<void>>();

/**
 * The receipts of all sales. They don't wait for each other here: their printer takes them in turn, and one that is off
 * fails them all at once rather than one after the other, minutes after their guests have left.
 */
export const printQueue = {
  add(job: () => Promise<unknown>): void {
    const print = Promise.resolve()
      .then(() => plafonner(job))
      .catch((error) => console.error("Erreur lors de l'impression de la vente:", error))
      .finally(() => running.delete(print));
    running.add(print);
  },

  /** Resolves when everything added so far has been printed, has failed or was abandoned. */
  async ended(): Promise<void> {
    await Promise.all(running);
  },
};
