import type { Ticket } from '../data/records';

/** The receipts. The register knows of no receipt printer yet. */
export const TicketPrintService = {
  /** Tells whether the receipt was printed; never throws. */
  async printTicket(_ticket: Ticket): Promise<boolean> {
    return false;
  },
};
