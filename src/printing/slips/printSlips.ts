import type { CentreProduction } from '../../data/records';
import { addSent, type Sent } from '../../tickets/sent/sentQuantities';
import { wholeCopies } from '../wholeCopies';
import { printerOf } from './atEachCentre';
import { generateProductionTicket } from './generateProductionTicket';
import { getItemKey, type ProductionItem, platDe, type TicketDeProduction } from './ProductionItem';
import { printOnConfiguredPrinter } from './printOnConfiguredPrinter';
import { splitIntoUnits } from './splitIntoUnits';

type Options = {
  readonly banner?: string;
  /** The course that the slips ask for; what they name was announced before. */
  readonly suite?: number;
  readonly onTold?: (announced: Sent) => void;
};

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
 * Hands a centre's slips to its printer, in as many copies as it wants. `onTold` hears of each slip that has come out or
 * waits for the printer; a centre without a printer is told everything. Answers whether all have come out.
 */
export async function printSlips(
  centre: CentreProduction,
  items: readonly ProductionItem[],
  ticket: TicketDeProduction,
  { banner = '', suite, onTold = () => {} }: Options = {},
): Promise<boolean> {
  const imprimante = printerOf(centre);
  if (!imprimante)
    console.warn(`Centre ${centre.libelle} sans imprimante (${centre.imprimanteId || 'aucune'})`);
  const results = await Promise.allSettled(
    slipsOf(centre, items).map(async ({ items: own, announces }) => {
      const isOut =
        !imprimante ||
        (await printOnConfiguredPrinter(
          imprimante,
          generateProductionTicket(centre, own, ticket, imprimante, banner),
          {
            table: ticket.table || null,
            numero: ticket.numero || null,
            plats: own.map(platDe),
            ticketId: ticket.id,
            centreId: centre.id,
            ...(suite === undefined ? { annonce: announces } : { suite }),
          },
          wholeCopies(centre.nombreTickets),
        ));
      onTold(announces);
      return isOut;
    }),
  );
  return results.every((result) => {
    if (result.status === 'rejected') throw result.reason;
    return result.value;
  });
}
