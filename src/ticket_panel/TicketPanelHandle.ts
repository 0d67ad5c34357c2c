import type { ModePaiement } from '../data/records';

/** What the screen around the panel can ask of it. */
export type TicketPanelHandle = {
  /**
   * Opens the table's order, or gives the cart the table. What is in the cart gives way if it `mayReplace` it; else
   * the operator is asked before two orders become one.
   */
  openTable: (table: string, mayReplace?: boolean) => void;
  /** Asks for a table's number; then the cart can be saved there at once. */
  openTableModal: (puisEnregistrer?: boolean) => void;
  /** Leaves the table, after a question when its order would lose changes. */
  deselectTable: () => void;
  /** With a mode, its payment starts by itself. */
  openPayment: (mode?: ModePaiement | null) => void;
  openFloorPlan: () => void;
  /** Splits the open order's bill. */
  openSeparation: () => void;
  /** Stores the cart as an order; asks for its table first if that is missing. */
  saveTicket: () => void;
  /** Pays the whole cart in one tap, and tells so in a toast. True when the payment dialog has to go on. */
  payQuickly: () => Promise<boolean>;
};
