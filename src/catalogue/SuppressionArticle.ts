import { ticketStore } from '../cart/ticketStore';
import type { Article } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';

/** Whether a line of a ticket in this state holds the article: 1 when it is finished, 0 while it is on hold. */
function isOnTicket(realm: ObjectStore, articleId: string, termine: 0 | 1): boolean {
  const lignes = realm.all('LigneTicket').where({ article: { id: articleId } });
  // Nearly every line was sold: the first one mostly saves the look through all tickets.
  return lignes.first()?.ticket?.termine === termine || lignes.where({ ticket: { termine } }).exists();
}

export const articleVendu = (realm: ObjectStore, articleId: string) => isOnTicket(realm, articleId, 1);
export const articleDansTicketEnAttente = (realm: ObjectStore, articleId: string) =>
  isOnTicket(realm, articleId, 0);

/** As a dish, or as an option of one. */
const articleAuPanier = (articleId: string) =>
  ticketStore
    .getSnapshot()
    .items.some(
      ({ article }) =>
        article.id === articleId || article.sousArticles?.some((option) => option.articleId === articleId),
    );

/** Whether it is sold, on an order that is still open, or in the cart. */
export const estDemande = (realm: ObjectStore, { id, actif }: Article): boolean =>
  actif || articleAuPanier(id) || articleDansTicketEnAttente(realm, id);

/**
 * Deletes the article unless the cart or a ticket holds it, whose line would lose its name: then it is only switched off.
 * Runs inside the caller's write transaction.
 */
export function supprimerOuDesactiverArticle(
  realm: ObjectStore,
  article: Article,
): 'deleted' | 'deactivated' {
  const { id } = article;
  if (!articleAuPanier(id) && !articleVendu(realm, id) && !articleDansTicketEnAttente(realm, id)) {
    realm.delete(article);
    return 'deleted';
  }
  article.actif = false;
  article.dateModification = new Date();
  return 'deactivated';
}
