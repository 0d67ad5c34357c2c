/*
 * Finds the tables that have an open ticket but no place on the plan. Both sides are compared by
 * normalised code, while the result keeps the ticket's spelling.
 */
import { normaliserCode } from '../../tickets/orders/normaliserCode';
import { trierCodesNaturellement } from './codes';
import type { ElementVue } from './ElementVue';
import { tablesDuPlan } from './tablesDuPlan';
import type { TicketOuvert } from './ticketsParCode';

type Donnees = {
  readonly elements: readonly ElementVue[];
  readonly tickets: readonly Pick<TicketOuvert, 'table'>[];
};

/** The open tables that stand nowhere on the plan, as their first order spells them. */
export function codesHorsPlan({ elements, tickets }: Donnees): string[] {
  const connus = new Set(tablesDuPlan(elements).map(({ cle }) => cle));
  const horsPlan = tickets.flatMap(({ table }) => {
    const cle = normaliserCode(table);
    if (!cle || connus.has(cle)) return [];
    // Adding the key here drops later tickets of the same table, so each appears once.
    connus.add(cle);
    return [table];
  });
  return trierCodesNaturellement(horsPlan);
}
