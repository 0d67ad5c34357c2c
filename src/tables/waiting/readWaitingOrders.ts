/*
 * Reads the unpaid orders as plain records whose dates are numbers, so that they can be sorted and
 * counted without further conversion. The result is remembered for the orders and their lines.
 */
import { remembered } from '../../data/remembered';
import { TicketLoadingService } from '../../payment/TicketLoadingService';

export type WaitingOrder = {
  readonly id: string;
  readonly numero: string;
  readonly table: string | null;
  readonly montant: number;
  readonly lignes: number;
  readonly commentaire: string | null;
  /** Milliseconds since 1970, as is `changedAt`. */
  readonly createdAt: number;
  /**
   * Falls back to the creation for an order that was never changed, so it is never null.
   */
  readonly changedAt: number;
};

/** Every order that isn't paid yet, also those of other registers. */
export const readWaitingOrders = remembered(['Ticket', 'LigneTicket'], (): readonly WaitingOrder[] =>
  TicketLoadingService.loadAllPendingTickets().map(
    ({ id, numero, table, totalTTC, commentaire, lignesCount, dateCreation, dateModification }) => ({
      id,
      numero,
      table,
      montant: totalTTC,
      lignes: lignesCount,
      commentaire,
      createdAt: dateCreation.getTime(),
      changedAt: (dateModification ?? dateCreation).getTime(),
    }),
  ),
);
