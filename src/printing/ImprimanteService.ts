import type { Imprimante } from '../data/records';

/** The printer of the receipts, whose drawer holds the cash. The register knows of none yet. */
export const ImprimanteService = {
  getImprimanteCaisse(): Imprimante | null {
    return null;
  },
};
