import type { OptionChoisie } from '../ArticleVendu';
import { parTaux } from './parTaux';
import { tvaIncluse } from './tvaIncluse';

type Part = { readonly taux: number; readonly ttc: number; readonly tva: number };

type Ligne = {
  readonly quantite?: number;
  readonly prixUnitaireBase?: number | null;
  readonly tauxTva?: number | null;
  /** What the line costs after its discount. */
  readonly prixTotalNet?: number | null;
  readonly sousArticles?: readonly OptionChoisie[] | null;
};

type Ventilation = {
  readonly montantTva: number;
  readonly ventilation: readonly Part[];
  readonly base: Part;
  /** One for each option, in their order. */
  readonly options: readonly Part[];
};

const withTva = ({ taux, ttc }: { taux: number; ttc: number }): Part => ({
  taux,
  ttc,
  tva: tvaIncluse(ttc, taux),
});

/**
 * Spreads what a cart line costs over its article and options, each at its own rate. A discount takes the same
 * share of each. Nothing is rounded here.
 */
export function ventilerTvaLigne({
  quantite = 1,
  prixUnitaireBase,
  tauxTva,
  prixTotalNet,
  sousArticles,
}: Ligne): Ventilation {
  const net = prixTotalNet ?? 0;
  const taux = tauxTva ?? 0;
  const brut = [
    { taux, montant: (prixUnitaireBase ?? 0) * quantite },
    ...(sousArticles ?? []).map((option) => ({
      taux: option.tauxTva ?? taux,
      montant: (option.prixUnitaire ?? 0) * (option.quantite ?? 1) * quantite,
    })),
  ];
  const total = brut.reduce((sum, { montant }) => sum + montant, 0);

  if (total <= 0) {
    const base = withTva({ taux, ttc: net });
    const options = brut.slice(1).map(() => ({ taux: 0, ttc: 0, tva: 0 }));
    return { montantTva: base.tva, ventilation: [base], base, options };
  }
  const [base, ...options] = brut.map((part) =>
    withTva({ taux: part.taux, ttc: (part.montant * net) / total }),
  );
  const ventilation = parTaux([base!, ...options]).map(withTva);
  return {
    montantTva: ventilation.reduce((sum, { tva }) => sum + tva, 0),
    ventilation,
    base: base!,
    options,
  };
}
