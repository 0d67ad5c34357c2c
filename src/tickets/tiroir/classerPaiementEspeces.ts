import { type Montant, montantEnNombre } from '../../data/money/roundToStep';
import type { ModePaiement } from '../../data/records';

export type PaiementEncaisse = {
  readonly modePaiementId?: string | null;
  readonly typeMode?: string | null;
  readonly typePaiement?: string | null;
  readonly montant?: Montant;
  readonly renduCHF?: Montant;
  readonly devise?: string | null;
  readonly montantDevise?: Montant;
};

export type Especes = { readonly codeDevise: string; readonly ventes: number; readonly rendus: number };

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
