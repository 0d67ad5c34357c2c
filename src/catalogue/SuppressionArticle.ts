import { ticketStore } from '../cart/ticketStore';
import type { Article } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';

/** Whether a sale holds it. Of its lines, which may be many, the first one mostly tells. */
export function articleVendu(realm: ObjectStore, articleId: string): boolean {
  const article = realm.find('Article', articleId);
  if (!article) return false;
  const lignes = realm.all('LigneTicket').where({ article });
  for (let most = 1; ; most *= 10) {
    const first = lignes.limit(most).toArray();
    if (first.some(({ ticket }) => ticket?.termine === 1)) return true;
    if (first.length < most) return false;
  }
}

/** Whether an order that waits holds it: those are few. */
const articleDansTicketEnAttente = (realm: ObjectStore, articleId: string) =>
  Array.from(realm.all('Ticket').where({ termine: 0 })).some((ticket) =>
    Array.from(realm.all('LigneTicket').where({ ticket })).some(({ article }) => article?.id === articleId),
  );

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
