/*
 * Counts the sales it is given and sums their worth, rounding once at the end. It does not look at
 * `annule`: the caller must pass cancelled sales only.
 */
import { arrondiCentime } from '../../data/money/roundToStep';
import { forEachChunked } from '../forEachChunked';
import { montantDeVente } from './montants';
import type { Vente } from './Vente';

export type CancelledTicketsStats = { readonly ticketsAnnules: number; readonly montantAnnule: number };

export async function cancelledOf(annulees: readonly Vente[]): Promise<CancelledTicketsStats> {
  let montant = 0;
  await forEachChunked(annulees, (vente) => {
    montant += montantDeVente(vente);
  });
  return { ticketsAnnules: annulees.length, montantAnnule: arrondiCentime(montant) };
}
