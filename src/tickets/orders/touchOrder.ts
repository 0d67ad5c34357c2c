import type { Ticket } from '../../data/records';

/** The order has changed: whoever got it before gets it again. Inside the caller's write transaction. */
export function touchOrder(ticket: Ticket, now: Date): void {
  ticket.dateModification = now;
  ticket.exporte = false;
  ticket.dateExport = null;
}
