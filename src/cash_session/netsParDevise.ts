import { exactAmount } from '../data/money/roundToStep';
import type { MouvementCaisse } from '../data/records';
import { SIGNE_MOUVEMENT } from './calculTiroir';

/** What the movements put into the drawer, or took out of it, in each currency that they name. */
export function netsParDevise(
  mouvements: readonly Pick<MouvementCaisse, 'type' | 'codeDevise' | 'montant'>[],
): [code: string, net: number][] {
  const nets = new Map<string, number>();
  for (const { type, codeDevise, montant } of mouvements) {
    const signe = SIGNE_MOUVEMENT[type];
    if (signe) nets.set(codeDevise, exactAmount((nets.get(codeDevise) ?? 0) + signe * montant));
  }
  return [...nets];
}
