import type { Finalisation } from '../finalising/Finalisation';
import type { TicketFinalise } from '../finalising/toTicket';
import type { buildPartTicket } from './parts';

/** One part of a split bill, which the payment dialog collects in place of the cart. */
export type SeparationContext = ReturnType<typeof buildPartTicket> & {
  /** Whether the order still holds all of it: another register may have sold some meanwhile. */
  readonly isDue: () => boolean;
  /** Stores the part as a sale of its own. With it, and only with it, the part leaves the order. */
  readonly encaisser: (
    payment: Pick<Finalisation, 'paiements' | 'renduMonnaie' | 'note'>,
  ) => Promise<TicketFinalise>;
};
