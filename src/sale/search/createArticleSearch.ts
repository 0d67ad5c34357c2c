import { answerOr } from '../../data/answerOr';
import type { SerializedArticle } from '../../data/preload/SerializedArticle';
import { serializeActiveArticles } from '../../data/preload/serializeActiveArticles';
import { RealmService } from '../../data/RealmService';

const MOST = 80;

/**
 * Finds articles by a piece of their name, in upper or lower case, accents as written; without one it gives the first
 * articles. The catalogue is read at the first search and stays as it was then.
 */
export function createArticleSearch(): (query: string) => readonly SerializedArticle[] {
  let articles: readonly SerializedArticle[] | undefined;
  return (query) =>
    answerOr([], 'Erreur chargement recherche article:', () => {
      articles ??= serializeActiveArticles(RealmService.getReadable());
      const piece = query.trim().toLowerCase();
      const found = piece
        ? articles.filter(({ libelle }) => libelle.toLowerCase().includes(piece))
        : articles;
      return found.slice(0, MOST);
    });
}
