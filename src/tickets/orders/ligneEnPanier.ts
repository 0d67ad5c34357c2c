import type { OptionChoisie } from '../../cart/ArticleVendu';
import type { CartItem } from '../../cart/CartItem';
import { exactAmount } from '../../data/money/roundToStep';
import { RealmService } from '../../data/RealmService';
import { prixDeLigne } from '../prixDeLigne';
import type { LigneLue } from '../readTicket';

function familleDe(articleId: string | null): string | null {
  try {
    return RealmService.getReadable().find('Article', articleId ?? '')?.famille?.id ?? null;
  } catch (error) {
    console.warn("⚠️ Famille de l'option introuvable, son taux suivra la ligne:", error);
    return null;
  }
}

/** A stored option as a cart line holds it. */
export function deserializeSousArticle(option: LigneLue['sousArticles'][number]): OptionChoisie {
  const { libelle, quantite, prixUnitaire, ordre, articleId, tauxTVA } = option;
  const familleId = familleDe(articleId);
  return { libelle, quantite, prixUnitaire, ordre, articleId, familleId, tauxTva: tauxTVA ?? 0 };
}

/** A copy of a stored line or the record itself. */
type Ligne = Omit<LigneLue, 'article' | 'tva' | 'infos'> & {
  readonly article: { readonly id: string; readonly libelle: string } | null;
  readonly tva: unknown;
};

/**
 * A stored line as the cart holds it, at the amounts that the ticket has for it: guests pay what stood on the menu when
 * they ordered.
 */
export function ligneEnPanier(ligne: Ligne): CartItem {
  const { article, tva } = ligne;
  const prix = prixDeLigne(ligne);
  const prixUnitaireBase = exactAmount(prix.prixUnitaireBase);
  return {
    itemId: ligne.id,
    article: {
      id: article?.id ?? '',
      nom: article?.libelle ?? '',
      prix: prixUnitaireBase,
      tva,
      sousArticles: ligne.sousArticles.toSorted((a, b) => a.ordre - b.ordre).map(deserializeSousArticle),
    },
    quantity: ligne.quantite,
    quantityOnHold: 0,
    prixUnitaire: exactAmount(prix.prixUnitaire),
    prixUnitaireBase,
    remise: ligne.remise ?? 0,
    total: ligne.prixTotal,
    tauxTva: ligne.tauxTVA,
    montantTva: ligne.montantTVA,
    niveauSuite: ligne.niveauSuite ?? 0,
    commentaire: ligne.commentaire ?? null,
  };
}
