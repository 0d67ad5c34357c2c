import type { CartItem } from '../sale/cart/CartItem';

/** What a slip tells of the ticket that it belongs to. */
export type TicketDeProduction = {
  readonly id: string;
  readonly numero?: string | null;
  readonly table?: string | null;
  readonly caissier?: string | null;
  readonly utilisateur?: { readonly nom?: string | null; readonly prenom?: string | null } | null;
};

/** What has moved to another table. */
export type ArticleTransfere = {
  readonly article: { readonly id: string; readonly nom: string };
  readonly quantity: number;
};

type Transfert = { readonly sourceTableNumber: string; readonly destinationTableNumber: string };

/** Tells the kitchen and the bar what to prepare. */
export const ProductionPrintService = {
  /** Prints what hasn't been sent yet. It can't yet, and says so. */
  async printProductionTickets(_ticket: TicketDeProduction, _items: readonly CartItem[]): Promise<void> {
    throw new Error('Cette version ne sait pas encore imprimer les bons de production.');
  },

  /** Announces that an order has moved. It can't yet, and says so. */
  async printTableTransferNotice(
    _notice: Transfert & {
      /** The one that holds the order now. */
      readonly ticketId: string;
      readonly merged: boolean;
      readonly items: readonly ArticleTransfere[];
    },
  ): Promise<void> {
    throw new Error('Cette version ne sait pas encore annoncer les transferts.');
  },

  /** Announces that some dishes have moved. It can't yet, and says so. */
  async printItemTransferNotice(
    _notice: Transfert & { readonly items: readonly ArticleTransfere[] },
  ): Promise<void> {
    throw new Error('Cette version ne sait pas encore annoncer les transferts.');
  },
};
