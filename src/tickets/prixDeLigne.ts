type LigneEnregistree = {
  readonly quantite: number;
  readonly prixUnitaire: number;
  readonly prixTotal: number;
  readonly remise?: number | null;
  readonly sousArticles?:
    | readonly { readonly prixUnitaire?: number | null; readonly quantite?: number | null }[]
    | null;
};

/**
 * What a unit of a stored line costs before its discount, without its options and with them. Lines hold the price
 * without the options, lines with a discount the price with them, and those sold above their price what was paid:
 * the one counts that explains the line's total.
 */
export function prixDeLigne(ligne: LigneEnregistree): {
  readonly prixUnitaireBase: number;
  readonly prixUnitaire: number;
} {
  const { quantite, prixUnitaire: stored, prixTotal, sousArticles } = ligne;
  const remise = ligne.remise ?? 0;
  const options = (sousArticles ?? []).reduce(
    (sum, { prixUnitaire, quantite }) => sum + (prixUnitaire ?? 0) * (quantite || 1),
    0,
  );
  const distance = (prix: number) => Math.abs(prix * quantite - (prixTotal + remise));
  const listed = [stored + options, stored];
  const readings = remise < 0 && quantite ? [stored + remise / quantite, ...listed] : listed;
  const prixUnitaire = readings.reduce((best, prix) => (distance(prix) < distance(best) ? prix : best));
  return { prixUnitaireBase: prixUnitaire - options, prixUnitaire };
}
