import { arrondiCentime } from '../../data/money/roundToStep';
import type { OptionChoisie } from '../ArticleVendu';

type Option = Pick<OptionChoisie, 'quantite' | 'prixUnitaire'>;

/** What the row of an option says for a line of this quantity; nothing is ever written for one that lowers the price. */
export function montantDeLOption({ quantite, prixUnitaire }: Option, quantity: number): number {
  return arrondiCentime((quantite || 1) * quantity * Math.max(0, prixUnitaire ?? 0));
}

/** What the row of the article says: with those of its options it adds up to what the line costs. */
export function montantDeLArticle(
  total: number,
  quantity: number,
  options: readonly Option[] | null | undefined,
): number {
  return arrondiCentime(
    (options ?? []).reduce((rest, option) => rest - montantDeLOption(option, quantity), total),
  );
}
