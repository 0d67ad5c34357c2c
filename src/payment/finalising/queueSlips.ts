import { ProductionPrintService } from '../../printing/ProductionPrintService';
import type { ProductionItem, TicketDeProduction } from '../../printing/slips/ProductionItem';
import { slipsUnderWay } from '../../tickets/sent/slipsUnderWay';
import { printQueue } from './printQueue';

/** Tells the kitchen what it doesn't know yet of a stored ticket, after the prints that wait already. */
export function queueSlips(
  ticket: TicketDeProduction,
  items: readonly ProductionItem[],
  before: readonly ProductionItem[] = [],
): void {
  const slips = new Promise<void>((end) => {
    printQueue.add(() =>
      ProductionPrintService.printProductionTickets(ticket, items, before)
        .catch((error) => console.error("Erreur lors de l'impression des tickets de production:", error))
        .finally(end),
    );
  });
  slipsUnderWay.add(ticket.id, slips);
}
