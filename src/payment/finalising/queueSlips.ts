/*
 * Starts the production slips of a ticket without waiting for them: a failure is only logged.
 */
import { ProductionPrintService } from '../../printing/ProductionPrintService';
import type { ProductionItem, TicketDeProduction } from '../../printing/slips/ProductionItem';
import { slipsUnderWay } from '../../tickets/sent/slipsUnderWay';

/** Tells the kitchen what it doesn't know yet of a stored ticket. */
export function queueSlips(
  ticket: TicketDeProduction,
  items: readonly ProductionItem[],
  before: readonly ProductionItem[] = [],
): void {
  const slips = ProductionPrintService.printProductionTickets(ticket, items, before);
  slips.catch((error) => console.error("Erreur lors de l'impression des tickets de production:", error));
  // This is the promise from before the `catch`, so a failed print still rejects for whoever
  // awaits it.
  slipsUnderWay.add(ticket.id, slips);
}
