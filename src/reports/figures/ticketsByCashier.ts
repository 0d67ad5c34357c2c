/*
 * Sums the finished tickets by operator in one synchronous pass, without the pauses of the chunked
 * reports, and leaves out cancelled ones.
 */
import { arrondiCentime } from '../../data/money/roundToStep';
import { finishedTickets, type SaleSelection } from './readVentes';

export type CashierRow = { readonly utilisateur: string; readonly nombre: number; readonly montant: number };

/** How much each operator has sold, read at once; the highest sum first. */
export function ticketsByCashier(selection: SaleSelection): CashierRow[] {
  const rows = new Map<string, { nombre: number; montant: number }>();
  for (const { annule, caissier, totalTTC } of finishedTickets(selection)) {
    if (annule) continue;
    // An empty name shares the row of a missing one. The row is replaced and not changed, so it
    // must be set again.
    const row = rows.get(caissier || 'Non spécifié') ?? { nombre: 0, montant: 0 };
    rows.set(caissier || 'Non spécifié', { nombre: row.nombre + 1, montant: row.montant + totalTTC });
  }
  return Array.from(rows, ([utilisateur, { nombre, montant }]) => ({
    utilisateur,
    nombre,
    montant: arrondiCentime(montant),
  })).sort((a, b) => b.montant - a.montant);
}
