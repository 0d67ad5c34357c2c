import type { CartItem } from '../../cart/CartItem';
import { chiffrerLigne } from '../../cart/lines/chiffrerLigne';
import { estPrixOuvert } from '../../cart/lines/estPrixOuvert';
import { getPasActif } from '../../data/money/getDeviseActive';
import type { LigneLue } from '../readTicket';
import { ligneEnPanier } from './ligneEnPanier';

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
