import { parTaux } from './parTaux';
import { tvaIncluse } from './tvaIncluse';

type LigneEnregistree = {
  readonly prixTotal?: number | null;
  readonly tauxTVA?: number | null;
  readonly sousArticles?:
    | readonly { readonly montantTTC?: number | null; readonly tauxTVA?: number | null }[]
    | null;
};

/**
 * Splits a line of a stored ticket by rate. The factor spreads the ticket's global discount over its lines: what
 * the ticket cost, divided by the sum of its lines.
 */
export function ventilerLigneEnregistree(
  { prixTotal, tauxTVA, sousArticles }: LigneEnregistree,
  facteur = 1,
) {
  const options = (sousArticles ?? []).map((option) => ({
    taux: option.tauxTVA ?? 0,
    ttc: (option.montantTTC ?? 0) * facteur,
  }));
  const article = options.reduce((rest, { ttc }) => rest - ttc, (prixTotal ?? 0) * facteur);
  return parTaux([{ taux: tauxTVA ?? 0, ttc: article }, ...options]).map(({ taux, ttc }) => {
    const tva = tvaIncluse(ttc, taux);
    return { taux, ttc, ht: ttc - tva, tva };
  });
}
