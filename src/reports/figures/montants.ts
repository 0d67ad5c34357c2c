import { arrondiCentime } from '../../data/money/roundToStep';
import type { LigneDeVente, Vente } from './Vente';

type Ligne = Pick<LigneDeVente, 'prixUnitaire' | 'quantite' | 'remise'> & {
  readonly prixTotal?: number | null;
};
type Remisee = { readonly remise: number | null; readonly lignes: readonly Ligne[] };

/** Below this a sum is nothing but what binary fractions leave over. */
const NOISE = 1e-9;

function getLigneNetTTC({ prixTotal, prixUnitaire, quantite, remise }: Ligne): number {
  if (typeof prixTotal === 'number' && !Number.isNaN(prixTotal)) return prixTotal;
  return prixUnitaire * quantite - (remise ?? 0);
}

export function getTotalLignesNetTTC(lignes: readonly Ligne[]): number {
  return lignes.reduce((sum, ligne) => sum + getLigneNetTTC(ligne), 0);
}

/** What a line brought in: each carries its share of the ticket's discount. */
export function getLigneMontantTTCAvecRemises(
  ligne: Ligne,
  { remise, lignes }: Remisee,
  totalLignesNetTTC = getTotalLignesNetTTC(lignes),
): number {
  const net = getLigneNetTTC(ligne);
  if (!remise || remise < 0 || Math.abs(totalLignesNetTTC) <= NOISE) return net;
  return net - remise * (net / totalLignesNetTTC);
}

/** The lines of a sale, each with what it brought in. */
export function lignesAvecRemises(vente: Vente): { ligne: LigneDeVente; montant: number }[] {
  const total = getTotalLignesNetTTC(vente.lignes);
  return vente.lignes.map((ligne) => ({
    ligne,
    montant: getLigneMontantTTCAvecRemises(ligne, vente, total),
  }));
}

/** A sale without a total is worth its lines less its discount: it may have been given away. */
export function montantDeVente({
  totalTTC,
  lignes,
  remise,
}: Pick<Vente, 'totalTTC' | 'lignes' | 'remise'>): number {
  const ofLines = lignes.reduce((sum, { prixTotal }) => sum + prixTotal, 0);
  return totalTTC || (ofLines > 0 ? Math.max(0, ofLines - (remise ?? 0)) : ofLines);
}

/** What each is worth; 0 when there is nothing to share it among. */
export function moyenne(somme: number, nombre: number): number {
  return nombre > 0 ? arrondiCentime(somme / nombre) : 0;
}
