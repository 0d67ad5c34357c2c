import { arrondiPourDevise } from '../data/money/roundToStep';
import type { FondDevise, MouvementCaisse } from '../data/records';

/** Which way each kind of movement changes what lies in the drawer. A correction has its own sign. */
export const SIGNE_MOUVEMENT: Readonly<Record<string, 1 | -1>> = {
  apport: 1,
  prelevement: -1,
  depense: -1,
  correction: 1,
};

/** What the drawer should hold of a currency. */
export function calculerTheorique(
  fond:
    | Pick<FondDevise, 'codeDevise' | 'montantOuverture' | 'cumulVentes' | 'cumulRendus'>
    | null
    | undefined,
  mouvements: readonly Pick<MouvementCaisse, 'type' | 'codeDevise' | 'montant'>[],
): number {
  if (!fond) return 0;
  const { codeDevise, montantOuverture, cumulVentes, cumulRendus } = fond;
  const bouge = mouvements
    .filter((mouvement) => mouvement.codeDevise === codeDevise)
    .reduce((sum, { type, montant }) => sum + (SIGNE_MOUVEMENT[type] ?? 0) * montant, 0);
  return arrondiPourDevise(montantOuverture + cumulVentes - cumulRendus + bouge, codeDevise);
}

/** Positive when the drawer holds too much. */
export function calculerEcart(theorique: number, compte: number, codeDevise: string): number {
  return arrondiPourDevise(compte - theorique, codeDevise);
}
