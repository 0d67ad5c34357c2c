import type { LigneTicket } from '../../data/records';
import { productionKey } from '../sent/productionKey';

type Ligne = {
  readonly article: { readonly id: string } | null;
  readonly tauxTVA: number;
  readonly sousArticles: readonly Pick<LigneTicket['sousArticles'][number], 'libelle' | 'quantite'>[];
};

/** The name under which its ticket records how much of a stored line was sent; none once its article is deleted. */
export function productionKeyOfLine({ article, tauxTVA, sousArticles }: Ligne): string | null {
  // The ids of stored options are their own: the kitchen knows options by their labels.
  const options = sousArticles.map(({ libelle, quantite }) => ({ libelle, quantite }));
  return article && productionKey({ articleId: article.id, tauxTva: tauxTVA, options });
}
