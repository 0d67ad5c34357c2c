import { arrondiPourDevise, type Montant, montantEnNombre } from '../data/money/roundToStep';
import type { FondDevise, ModePaiement, MouvementCaisse } from '../data/records';

/** Which way each kind of movement changes what lies in the drawer. A correction has its own sign. */
export const SIGNE_MOUVEMENT: Readonly<Record<string, 1 | -1>> = {
  apport: 1,
  prelevement: -1,
  depense: -1,
  correction: 1,
};

export type PaiementEncaisse = {
  readonly modePaiementId?: string | null;
  readonly typePaiement?: string | null;
  readonly montant?: Montant;
  readonly renduCHF?: Montant;
  readonly devise?: string | null;
  readonly montantDevise?: Montant;
};

type Especes = { readonly codeDevise: string; readonly ventes: number; readonly rendus: number };

/** What a payment puts into the drawer, or takes out of it; nothing unless it is made in cash. */
export function classerPaiementEspeces(
  paiement: PaiementEncaisse | null | undefined,
  modePaiement: Pick<ModePaiement, 'type'> | null | undefined,
  codeDevise: string,
): Especes[] {
  if (!paiement || !modePaiement || paiement.typePaiement === 'pourboire') return [];
  const signe = paiement.typePaiement === 'retour' ? -1 : 1;
  // Adding 0 turns the -0 of a change of nothing into 0.
  const signed = (montant: Montant) => signe * Math.abs(montantEnNombre(montant)) + 0;
  if (modePaiement.type === 'especes') {
    const rendu = montantEnNombre(paiement.renduCHF);
    return [{ codeDevise, ventes: signed(paiement.montant), rendus: rendu > 0 ? signed(rendu) : 0 }];
  }
  if (modePaiement.type === 'especes_devise' && paiement.devise)
    return [{ codeDevise: paiement.devise.toUpperCase(), ventes: signed(paiement.montantDevise), rendus: 0 }];
  return [];
}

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
