import { plafonner } from '../../printing/plafonner';

let tail: Promise<void> = Promise.resolve();

/** The receipts of all sales, one after the other. */
export const printQueue = {
  add(job: () => Promise<unknown>): void {
    tail = tail
      .then(() => plafonner(job))
      .catch((error) => console.error("Erreur lors de l'impression de la vente:", error));
  },

  /** Resolves when everything added so far has been printed, has failed or was abandoned. */
  ended: (): Promise<void> => tail,
};
