import { exactAmount } from '../../data/money/roundToStep';
import type { CartItem } from '../CartItem';

/** What tells two lines apart. A new member doesn't compile before somebody has decided. */
const TELLS_APART: Record<keyof CartItem, boolean> = {
  itemId: false,
  article: true,
  quantity: false,
  quantityOnHold: false,
  prixUnitaire: false,
  prixUnitaireBase: true,
  remise: true,
  total: false,
  prixOriginal: false,
  tauxTva: true,
  montantTva: false,
  customPrice: false,
  niveauSuite: true,
  commentaire: true,
};
const NAMES = (Object.keys(TELLS_APART) as (keyof CartItem)[]).filter((name) => TELLS_APART[name]);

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
  const compared = {
    ...ligne,
    article: [ligne.article.id, options],
    tauxTva: (ligne.tauxTva ?? 0).toFixed(1),
    // Of one unit: the quantity may fall again.
    remise: ligne.remise !== 0 && exactAmount(ligne.remise / ligne.quantity),
    prixUnitaireBase: ligne.prixUnitaireBase ?? 0,
    commentaire: ligne.commentaire || null,
    niveauSuite: ligne.niveauSuite ?? 0,
  };
  return JSON.stringify(NAMES.map((name) => compared[name]));
}
