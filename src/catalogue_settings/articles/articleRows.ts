import { matchesSearch } from '../../ui/settings/matchesSearch';
import type { ListedArticle } from './articleList';

export type ArticleSort = 'byFamily' | 'byAlpha';

export type ArticleRow =
  | { readonly type: 'header'; readonly key: string; readonly familleId: string | null }
  | { readonly type: 'article'; readonly key: string; readonly article: ListedArticle };

type Filter = { readonly familleId: string | null; readonly search: string };

/** A search finds names and barcodes. */
export function filterArticles(
  articles: readonly ListedArticle[],
  { familleId, search }: Filter,
): readonly ListedArticle[] {
  return articles.filter(
    (article) =>
      (familleId === null || article.familleId === familleId) &&
      matchesSearch(search, article.libelle, ...article.codesBarre),
  );
}

const { compare } = new Intl.Collator(undefined, { sensitivity: 'base' });

/** From A to Z as people read: capitals and accents don't count. */
export const sortAlphabetically = (articles: readonly ListedArticle[]) =>
  articles.toSorted((a, b) => compare(a.libelle, b.libelle));

const toRow = (article: ListedArticle): ArticleRow => ({ type: 'article', key: article.id, article });

/** The articles as they stand, or under a heading for each family. Families come as their first article does. */
export function articleRows(articles: readonly ListedArticle[], mode: ArticleSort): readonly ArticleRow[] {
  if (mode === 'byAlpha') return articles.map(toRow);
  // Ids that are whole numbers come first, as in every object.
  const groups: Record<string, ListedArticle[]> = {};
  for (const article of articles) {
    const group = article.familleId ?? 'sans-famille';
    groups[group] ??= [];
    groups[group].push(article);
  }
  return Object.entries(groups).flatMap(([group, own]): ArticleRow[] => [
    { type: 'header', key: `header-${group}`, familleId: own[0]!.familleId },
    ...own.map(toRow),
  ]);
}
