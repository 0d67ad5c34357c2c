import type { CartItem } from '../../cart/CartItem';
import { montantDeLArticle } from '../../cart/lines/montantsDeLigne';
import { exactAmount } from '../../data/money/roundToStep';

/** What a row of the cart says about its price. */
export type PrixAffiche = {
  readonly montant: number;
  /** Of one unit; null where the amount says it already. */
  readonly unitaire: number | null;
  /** What the line would cost without its discount; null when it has none. */
  readonly avantRemise: number | null;
  readonly offert: boolean;
};

/** The options of a line show their own amounts in full; a discount is taken off the article's, as on the receipt. */
export function prixAffiche(item: CartItem): PrixAffiche {
  const { article, quantity, total = 0, remise } = item;
  const unitaire = (prix: number) => (quantity > 1 ? prix : null);
  if (remise > 0) {
    const avantRemise = exactAmount(item.prixOriginal || total + remise);
    const offert = exactAmount(remise) >= avantRemise;
    const montant = offert ? 0 : montantDeLArticle(total, quantity, article.sousArticles);
    return {
      montant,
      unitaire: offert ? null : unitaire(exactAmount(montant / quantity)),
      avantRemise,
      offert,
    };
  }
  return {
    montant: montantDeLArticle(total, quantity, article.sousArticles),
    unitaire: unitaire(
      montantDeLArticle((item.prixUnitaire ?? 0) - remise / quantity, 1, article.sousArticles),
    ),
    avantRemise: null,
    offert: false,
  };
}
