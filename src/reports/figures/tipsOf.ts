/*
 * Adds up the tips among the payments of the sales, split by how they were paid, and passes over
 * all other payments.
 */
import { arrondiCentime } from '../../data/money/roundToStep';
import { forEachChunked } from '../forEachChunked';
import type { Vente } from './Vente';

export type TipsVentilation = {
  readonly especes: number;
  readonly tpe: number;
  readonly total: number;
  readonly nombre: number;
};

export async function tipsOf(ventes: readonly Vente[]): Promise<TipsVentilation> {
  const sums = { especes: 0, tpe: 0 };
  let nombre = 0;
  await forEachChunked(ventes, ({ paiements }) => {
    for (const { typePaiement, mode, montant } of paiements) {
      if (typePaiement !== 'pourboire') continue;
      nombre++;
      // Whatever isn't `pourboire_tpe`, a missing mode included, goes to `especes`. The sign is
      // dropped: -5 adds 5.
      sums[mode?.type === 'pourboire_tpe' ? 'tpe' : 'especes'] += Math.abs(montant);
    }
  });
  // The total is rounded from these raw sums, not from the two rounded parts.
  const { especes, tpe } = sums;
  return {
    especes: arrondiCentime(especes),
    tpe: arrondiCentime(tpe),
    total: arrondiCentime(especes + tpe),
    nombre,
  };
}
