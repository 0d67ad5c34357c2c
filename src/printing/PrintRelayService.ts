import type { Imprimante } from '../data/records';

/** Brings prints and drawer openings to a printer, here or at another register. It can't yet. */
export const PrintRelayService = {
  /** Tells whether the drawer was opened. */
  async openDrawer(_imprimante: Imprimante): Promise<boolean> {
    return false;
  },
};
