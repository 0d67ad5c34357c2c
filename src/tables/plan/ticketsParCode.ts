import type { Ticket, Utilisateur } from '../../data/records';
import { normaliserCode } from '../../tickets/orders/normaliserCode';

/** What the plan wants to know of an order that isn't paid yet. */
export type TicketOuvert = Pick<
  Ticket,
  'id' | 'table' | 'dateCreation' | 'dateModification' | 'totalTTC' | 'compteurImpressionsNote'
> & { readonly utilisateur: Pick<Utilisateur, 'id' | 'prenom' | 'nom'> | null };

/** The newest order of each table, and how many the table has, by its `normaliserCode`. */
export function ticketsParCode(
  tickets: readonly TicketOuvert[],
): ReadonlyMap<string, { readonly ticket: TicketOuvert; readonly nombre: number }> {
  const parCode = new Map<string, { ticket: TicketOuvert; nombre: number }>();
  for (const ticket of tickets) {
    const cle = normaliserCode(ticket.table);
    if (!cle) continue;
    const connu = parCode.get(cle);
    const estPlusRecent = !connu || ticket.dateCreation > connu.ticket.dateCreation;
    parCode.set(cle, { ticket: estPlusRecent ? ticket : connu.ticket, nombre: (connu?.nombre ?? 0) + 1 });
  }
  return parCode;
}
