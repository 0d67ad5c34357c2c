import { answerOr } from '../../data/answerOr';
import type { SerializedArticle } from '../../data/preload/SerializedArticle';
import { serializeActiveArticles } from '../../data/preload/serializeActiveArticles';
import { RealmService } from '../../data/RealmService';
import { matchesSearch } from '../../ui/settings/matchesSearch';

const MOST = 80;

const isOption = ({ typeArticle }: SerializedArticle) => typeArticle === 'sous_article';

/**
 * Finds articles by a piece of their name, dishes before their extras, or by what is scanned into the field; without
 * either it gives the first articles. The catalogue is read at the first search and stays as it was then.
 */
export function createArticleSearch(): (query: string) => readonly SerializedArticle[] {
  let articles: readonly SerializedArticle[] | undefined;
  return (query) =>
    answerOr([], 'Erreur chargement recherche article:', () => {
      articles ??= serializeActiveArticles(RealmService.getReadable()).toSorted(
        (a, b) => Number(isOption(a)) - Number(isOption(b)),
      );
      const code = query.trim();
      return articles
        .filter(({ libelle, codesBarre }) => codesBarre.includes(code) || matchesSearch(query, libelle))
        .slice(0, MOST);
    });
}
