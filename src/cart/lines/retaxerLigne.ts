import type { CartItem } from '../CartItem';
import type { OrderType } from '../TicketState';
import { modeDeCommande } from '../vat/modeDeCommande';
import { tauxDuPack } from '../vat/tauxDuPack';
import { taxerOptions } from '../vat/taxerOptions';
import { ventilerTvaLigne } from '../vat/ventilerTvaLigne';

/** The line at the VAT of an order type, whatever its family says; what it costs stays the same. */
export function retaxerLigne(ligne: CartItem, orderType: OrderType): CartItem {
  const tauxTva = tauxDuPack(modeDeCommande(orderType));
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
