import type { CentreProduction } from '../../data/records';
import { addSent, type Sent } from '../../tickets/sent/sentQuantities';
import { wholeCopies } from '../wholeCopies';
import { printerOf } from './atEachCentre';
import { generateProductionTicket } from './generateProductionTicket';
import { getItemKey, type ProductionItem, type TicketDeProduction } from './ProductionItem';
import { printOnConfiguredPrinter } from './printOnConfiguredPrinter';
import { splitIntoUnits } from './splitIntoUnits';

type Slip = { readonly items: readonly ProductionItem[]; readonly announces: Sent };

function slipsOf(centre: CentreProduction, items: readonly ProductionItem[]): Slip[] {
  if (!centre.unArticleParBon) {
    const announces = items.reduce(
      (sum: Sent, item) => addSent(sum, { [getItemKey(item)]: item.quantity }),
      {},
    );
    return [{ items, announces }];
  }
  return items.flatMap((item) => {
    const entries = centre.neParCumulerArticles ? splitIntoUnits(item) : [item];
    const announces = { [getItemKey(item)]: item.quantity / entries.length };
    return entries.map((entry) => ({ items: [entry], announces }));
  });
}

/**
 * Prints a centre's slips, in as many copies as it wants. `onTaken` hears of each slip that the printer took; a centre
 * without a printer takes everything. The first slip that can't be printed is the last one.
 */
export async function printSlips(
  centre: CentreProduction,
  items: readonly ProductionItem[],
  ticket: TicketDeProduction,
  { banner = '', onTaken = (_announced: Sent): void => {} } = {},
): Promise<void> {
  const imprimante = printerOf(centre);
  if (!imprimante)
    console.warn(`Centre ${centre.libelle} sans imprimante (${centre.imprimanteId || 'aucune'})`);
  const copies = wholeCopies(centre.nombreTickets);
  const contexte = { table: ticket.table || null, numero: ticket.numero || null };
  for (const { items: own, announces } of slipsOf(centre, items)) {
    if (imprimante) {
      const content = generateProductionTicket(centre, own, ticket, imprimante, banner);
      await printOnConfiguredPrinter(imprimante, content, contexte);
      onTaken(announces);
      for (let copy = 1; copy < copies; copy++) await printOnConfiguredPrinter(imprimante, content, contexte);
    } else onTaken(announces);
  }
}
