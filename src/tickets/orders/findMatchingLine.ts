import type { CartItem } from '../../cart/CartItem';
import { cleDeLigne } from '../../cart/lines/cleDeLigne';
import type { LigneTicket, Ticket } from '../../data/records';
import { productionKey } from '../sent/productionKey';
import { ligneEnPanier } from './ligneEnPanier';

/** Why nothing of a table can move. */
export const aucuneCommande = (table: string) => `Aucun ticket en attente trouvé pour la table ${table}`;
export const LIGNE_INTROUVABLE = 'Article introuvable dans le ticket source';

/**
 * The stored line that a line of the cart stands for, if it has this many units. An order that was stored again has
 * new ids: then it is the one that is most like it.
 */
export function findMatchingLine(
  { lignes }: Ticket,
  item: CartItem,
  quantity: number,
): LigneTicket | undefined {
  const { article, tauxTva, itemId, prixUnitaireBase } = item;
  const cle = cleDeLigne(item);
  const key = productionKey({ articleId: article.id, tauxTva, options: article.sousArticles });
  const likeness = (ligne: LigneTicket) => {
    if (ligne.id === itemId) return 0;
    if (cleDeLigne(ligneEnPanier(ligne)) === cle) return 1;
    return productionKeyOfLine(ligne) === key ? 2 : 3;
  };
  const distance = (ligne: LigneTicket) => Math.abs(ligne.prixUnitaire - prixUnitaireBase);
  return lignes
    .filter(
      (ligne) =>
        ligne.quantite >= quantity &&
        (ligne.id === itemId ||
          (ligne.article?.id === article.id && Math.abs(ligne.tauxTVA - tauxTva) <= 0.001)),
    )
    .toSorted((a, b) => likeness(a) - likeness(b) || distance(a) - distance(b))[0];
}

type Ligne = {
  readonly article: { readonly id: string } | null;
  readonly tauxTVA: number;
  readonly sousArticles: readonly Pick<LigneTicket['sousArticles'][number], 'libelle' | 'quantite'>[];
};

/** The name under which its ticket records how much of a stored line was sent; none once its article is deleted. */
function productionKeyOfLine({ article, tauxTVA, sousArticles }: Ligne): string | null {
  // The ids of stored options are their own: the kitchen knows options by their labels.
  const options = sousArticles.map(({ libelle, quantite }) => ({ libelle, quantite }));
  return article && productionKey({ articleId: article.id, tauxTva: tauxTVA, options });
}
