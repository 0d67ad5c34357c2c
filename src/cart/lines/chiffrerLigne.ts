import { arrondiDevise } from '../../data/money/getDeviseActive';
import { exactAmount } from '../../data/money/roundToStep';
import type { CartItem } from '../CartItem';
import { ventilerTvaLigne } from '../vat/ventilerTvaLigne';

/** Before any discount. A line without a price of its own only knows what all its units cost together. */
function prixDUneUnite({ prixUnitaire, prixOriginal, quantity }: CartItem): number {
  return prixUnitaire || (quantity ? (prixOriginal ?? 0) / quantity : 0);
}

/** The line with this quantity and discount, and every amount that follows from them. */
export function chiffrerLigne(ligne: CartItem, quantity: number, reduction: number): CartItem {
  const prixOriginal = exactAmount(quantity * prixDUneUnite(ligne));
  // Given away, a sweet of 0.33 has the 0.35 that it costs as its discount: two of them must not pay the customer.
  // It stays unrounded, so that the next quantity finds what one unit has off.
  const remise = prixOriginal >= 0 ? Math.min(reduction, prixOriginal) : reduction;
  const total = arrondiDevise(exactAmount(prixOriginal - remise));
  const { montantTva } = ventilerTvaLigne({
    quantite: quantity,
    prixUnitaireBase: ligne.prixUnitaireBase,
    tauxTva: ligne.tauxTva,
    prixTotalNet: total,
    sousArticles: ligne.article.sousArticles,
  });
  return { ...ligne, quantity, remise, total, prixOriginal, montantTva };
}
