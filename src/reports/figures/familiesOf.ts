/*
 * Splits each sale into its lines, each less its share of the ticket's discount, and adds them up
 * by family. Rows are rounded before they are sorted, the highest amount first.
 */
import { arrondiCentime } from '../../data/money/roundToStep';
import { forEachChunked } from '../forEachChunked';
import { getOrMake } from './getOrMake';
import { lignesAvecRemises } from './montants';
import type { Vente } from './Vente';

export type FamilyRow = {
  readonly famille: string;
  /** Of ticket lines. */
  readonly nombre: number;
  readonly quantite: number;
  readonly montant: number;
};

export async function familiesOf(ventes: readonly Vente[]): Promise<FamilyRow[]> {
  const rows = new Map<string, { famille: string; nombre: number; quantite: number; montant: number }>();
  await forEachChunked(ventes, (vente) => {
    // Lines of 30 and 10 with a ticket discount of 4 count as 27 and 9, so the families together
    // still make the 36 paid.
    for (const { ligne, montant } of lignesAvecRemises(vente)) {
      // The label is the key: families of the same name share a row, and a deleted article or an
      // empty label goes to "Sans famille".
      const famille = ligne.article?.famille?.libelle || 'Sans famille';
      const row = getOrMake(rows, famille, () => ({ famille, nombre: 0, quantite: 0, montant: 0 }));
      row.nombre++;
      row.quantite += ligne.quantite;
      row.montant += montant;
    }
  });
  return [...rows.values()]
    .map((row) => ({ ...row, montant: arrondiCentime(row.montant) }))
    .sort((a, b) => b.montant - a.montant);
}
