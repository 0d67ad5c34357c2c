/*
 * Recomputes a stored order's totals from the amounts that its lines already hold. The lines are
 * only read, so a change to them has to be written before this runs, or the totals miss it.
 */
import type { RemiseGlobale } from '../../cart/CartTotals';
import { computeCartTotals } from '../../cart/computeCartTotals';
import { arrondiDevise } from '../../data/money/getDeviseActive';
import type { Ticket } from '../../data/records';

/** The order's totals with this discount on the whole of it, inside the caller's write transaction. */
export function recountOrder(ticket: Ticket, remiseGlobale: RemiseGlobale | null): void {
  const lines = ticket.lignes.map(({ prixTotal, montantTVA, tauxTVA }) => ({
    total: prixTotal,
    montantTva: montantTVA,
    tauxTva: tauxTVA,
  }));
  const { total, tax, subtotal, montantRemise } = computeCartTotals(lines, remiseGlobale);
  ticket.totalTTC = total;
  ticket.totalTVA = tax;
  ticket.totalHT = subtotal;
  ticket.remise = arrondiDevise(montantRemise);
  // Null clears all three fields, so remiseGlobaleDuTicket then finds no discount on the order.
  ticket.remiseType = remiseGlobale?.type ?? null;
  ticket.remiseValeur = remiseGlobale?.valeur ?? null;
  ticket.remiseLibelle = remiseGlobale?.libelle ?? null;
}
