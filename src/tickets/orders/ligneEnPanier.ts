import type { OptionChoisie } from '../../cart/ArticleVendu';
import type { CartItem } from '../../cart/CartItem';
import { chiffrerLigne } from '../../cart/lines/chiffrerLigne';
import { estPrixOuvert } from '../../cart/lines/estPrixOuvert';
import { getPasActif } from '../../data/money/getDeviseActive';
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

/** A stored line as the cart holds it, at the amounts that the ticket has for it. */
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

/** What the article costs now. Null when the sale has set its price: typed, or chosen among several. */
function prixActuel({ article }: LigneLue): number | null {
  return article && article.prixType !== 'multiple' && !estPrixOuvert(article) ? article.prix || null : null;
}

/** A line of an order that is opened again. It follows the catalogue's price, with everything that hangs on it. */
export function rouvrirLigne(ligne: LigneLue): CartItem {
  const item = ligneEnPanier(ligne);
  const prix = prixActuel(ligne);
  // A line only knows its price as exactly as its total can be paid.
  const difference = Math.abs((prix ?? item.prixUnitaireBase) - item.prixUnitaireBase) * item.quantity;
  if (prix === null || difference < getPasActif() - 1e-6) return item;
  const { prixOriginal: _, ...reprised } = chiffrerLigne(
    {
      ...item,
      article: { ...item.article, prix },
      prixUnitaireBase: prix,
      prixUnitaire: prix + item.prixUnitaire - item.prixUnitaireBase,
    },
    item.quantity,
    // What was given away stays free.
    item.remise > 0 && item.total === 0 ? Number.POSITIVE_INFINITY : item.remise,
  );
  return reprised;
}
