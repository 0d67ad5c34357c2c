import { exactAmount } from '../../data/money/roundToStep';
import type { CartItem } from '../CartItem';

/** Two lines with one key sell the same in every respect: the second joins the first. */
export function cleDeLigne(ligne: CartItem): string {
  const options = (ligne.article.sousArticles ?? [])
    .map(({ articleId, libelle, quantite, prixUnitaire, tauxTva }) =>
      JSON.stringify([
        articleId ?? null,
        libelle,
        quantite ?? 1,
        prixUnitaire ?? 0,
        tauxTva ?? ligne.tauxTva,
      ]),
    )
    .sort();
  return JSON.stringify([
    ligne.article.id,
    (ligne.tauxTva ?? 0).toFixed(1),
    // Of one unit: the quantity may fall again.
    ligne.remise !== 0 && exactAmount(ligne.remise / ligne.quantity),
    ligne.prixUnitaireBase ?? 0,
    options,
    ligne.commentaire || null,
    ligne.niveauSuite ?? 0,
  ]);
}
