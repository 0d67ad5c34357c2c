import type { ArticleVendu } from '../ArticleVendu';
import type { Cart } from '../Cart';
import type { Addition } from '../TicketAction';
import { taxerOptions } from '../vat/taxerOptions';
import { articleDuCatalogue } from './articleDuCatalogue';
import { estPrixOuvert } from './estPrixOuvert';
import { prixDeVente } from './prixDeVente';
import { tauxDeLArticle } from './tauxDeLArticle';

type Added = Pick<Addition, 'quantity' | 'customPrice' | 'tauxTva' | 'remiseDirecte'>;

/** Completes an article that is to be sold with what the catalogue says of it now, and with its VAT. */
export function preparerAjout(
  { orderType, forceProfileOnTicket }: Cart,
  article: ArticleVendu,
  added: Added,
): Addition {
  const catalogue = articleDuCatalogue(article.id);
  const tauxTva = added.tauxTva ?? tauxDeLArticle(article, orderType, forceProfileOnTicket);
  const libelle = catalogue?.libelle || article.libelle || article.nom;
  const prixType = catalogue?.prixType ?? article.prixType;
  // An open price belongs to the sale: a ticket that is opened again keeps the one that was typed.
  const prix = estPrixOuvert({ prixType })
    ? article.prix || catalogue?.prix
    : prixDeVente(catalogue ?? article, orderType);
  return {
    ...added,
    article: {
      ...article,
      libelle,
      nom: article.nom ?? libelle,
      prix,
      prixType,
      sousArticles: taxerOptions(article.sousArticles, orderType, tauxTva),
    },
    tauxTva,
    niveauSuiteDefaut: catalogue
      ? catalogue.niveauSuiteDefaut
      : (article.niveauSuiteDefaut ?? article.famille?.niveauSuiteDefaut),
  };
}
