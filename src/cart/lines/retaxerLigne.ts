import type { CartItem } from '../CartItem';
import type { OrderType } from '../TicketState';
import { taxerOptions } from '../vat/taxerOptions';
import { ventilerTvaLigne } from '../vat/ventilerTvaLigne';
import { tauxDeLArticle } from './tauxDeLArticle';

/** The line at the VAT that its family has for an order type; what it costs stays the same. */
export function retaxerLigne(ligne: CartItem, orderType: OrderType): CartItem {
  const tauxTva = tauxDeLArticle(ligne.article, orderType, true);
  const sousArticles = taxerOptions(ligne.article.sousArticles, orderType, tauxTva);
  const { montantTva } = ventilerTvaLigne({
    quantite: ligne.quantity,
    prixUnitaireBase: ligne.prixUnitaireBase,
    tauxTva,
    prixTotalNet: ligne.total,
    sousArticles,
  });
  return { ...ligne, article: { ...ligne.article, sousArticles }, tauxTva, montantTva };
}
