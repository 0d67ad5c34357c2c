import type { CartItem } from '../sale/cart/CartItem';

/** What a slip tells of the ticket that it belongs to. */
export type TicketDeProduction = {
  readonly id: string;
  readonly numero?: string | null;
  readonly table?: string | null;
  readonly caissier?: string | null;
  readonly utilisateur?: { readonly nom?: string | null; readonly prenom?: string | null } | null;
};

/** Tells the kitchen and the bar what to prepare. */
export const ProductionPrintService = {
  /** Prints what hasn't been sent yet. It can't yet, and says so. */
  async printProductionTickets(_ticket: TicketDeProduction, _items: readonly CartItem[]): Promise<void> {
    throw new Error('Cette version ne sait pas encore imprimer les bons de production.');
  },
};
