/*
 * Joins two orders in place: lines, payments, note and kitchen records move to the kept order
 * first, its totals are then recounted from the joined lines, and the emptied order is deleted
 * last because every earlier step reads it.
 */
import type { Ticket } from '../../data/records';
import { deleteOrder } from './deleteOrder';
import { followDishes } from './followDishes';
import { handOver } from './handOver';
import { fusionnerQuantitesImprimees, fusionnerSuitesAppelees } from './mergeRules';
import { recountOrder } from './recountOrder';
import { remiseGlobaleDuTicket } from './remiseGlobaleDuTicket';
import { touchOrder } from './touchOrder';

/** Everything of an order goes to another one, and the order ends, inside the caller's write transaction. */
export function absorbOrder(absorbed: Ticket, kept: Ticket, now: Date): void {
  // With kept positions 0 to 2, an absorbed 0 becomes 3; without kept lines, -1 makes the shift 0.
  const last = Math.max(-1, ...kept.lignes.map(({ ordre }) => ordre));
  const lignes = absorbed.lignes;
  followDishes(absorbed, kept.id);
  for (const ligne of lignes) {
    ligne.ticket = kept;
    ligne.ordre += last + 1;
  }
  kept.lignes = [...kept.lignes, ...lignes];
  handOver(absorbed, kept);
  kept.quantitesImprimees = fusionnerQuantitesImprimees(kept.quantitesImprimees, absorbed.quantitesImprimees);
  kept.suitesAppelees = fusionnerSuitesAppelees(kept.suitesAppelees, absorbed.suitesAppelees);
  kept.niveauCourant = Math.max(kept.niveauCourant ?? 0, absorbed.niveauCourant ?? 0);
  // The absorbed order's discount counts only if the kept one has none.
  recountOrder(kept, remiseGlobaleDuTicket(kept) ?? remiseGlobaleDuTicket(absorbed));
  touchOrder(kept, now);
  deleteOrder(absorbed);
}
