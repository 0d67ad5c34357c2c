/*
 * Turns a cart line into the plain object that a ticket stores, under a new id at each call. The
 * unit price is worked out first, then the VAT split, whose option parts are matched to the
 * options by position.
 */
import type { CartItem } from '../../cart/CartItem';
import { ventilerTvaLigne } from '../../cart/vat/ventilerTvaLigne';
import { generateUUID } from '../../data/generateUUID';

function prixUnitaireDe(item: CartItem): number {
  const { article, quantity, remise, prixOriginal, total, customPrice } = item;
  const ownPrice = article.sousArticles?.length ? item.prixUnitaireBase : item.prixUnitaire;
  const base = ownPrice || article.prix || 0;
  if (remise === 0) return customPrice ?? base;
  // Without a positive quantity there is nothing to divide by, so the price comes from the article
  // or the custom price.
  if (quantity <= 0) return remise > 0 ? base : (customPrice ?? base);
  // With no `prixUnitaire` or `prixOriginal`, 2 pieces at a total of 24 and a `remise` of -4 give
  // (24 - 4) / 2 = 10, then 10 + 2 = 12. A positive `remise` leaves the 10 as it is.
  const withOptions = item.prixUnitaire || (prixOriginal ?? total + remise) / quantity;
  // Of what was sold above its price, what was paid for one.
  return withOptions - Math.min(0, remise / quantity);
}

/** A line of the cart as the ticket stores and prints it. The VAT of its options is told apart. */
export function toLigne(item: CartItem, ordre: number) {
  const { article, quantity, tauxTva, total } = item;
  const options = article.sousArticles ?? [];
  const tva = (article.tva ?? null) as { readonly id?: string | null } | null;
  const prixUnitaire = prixUnitaireDe(item);
  const ventilation = ventilerTvaLigne({
    quantite: quantity || 0,
    prixUnitaireBase: item.prixUnitaireBase ?? article.prix,
    tauxTva,
    prixTotalNet: total,
    sousArticles: options,
  });
  return {
    id: generateUUID(),
    quantite: quantity,
    quantiteEnAttente: 0,
    article: { id: article.id, libelle: article.nom || article.libelle || '', prix: prixUnitaire, tva },
    prixUnitaire,
    prixTotal: total,
    tva,
    tauxTVA: tauxTva || 0,
    montantTVA: item.montantTva ?? ventilation.montantTva,
    remise: item.remise || 0,
    sousArticles: options.map((option, place) => {
      // An option without a part in the split gets zeros.
      const part = ventilation.options[place];
      return {
        ...option,
        tauxTVA: part?.taux ?? 0,
        montantTVA: part?.tva ?? 0,
        montantTTC: part?.ttc ?? 0,
      };
    }),
    ordre,
    typeLigne: 'article',
    niveauSuite: item.niveauSuite || 0,
    commentaire: item.commentaire || null,
  };
}
