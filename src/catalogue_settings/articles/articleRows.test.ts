/*
 * Checks the pure steps between the remembered articles and the drawn rows: grouping, sorting and
 * filtering.
 */
import { expect, test } from 'vitest';
import type { ListedArticle } from './articleList';
import { articleRows, filterArticles, sortAlphabetically } from './articleRows';

/**
 * Carries only the fields that these functions read, hence the cast. The name is also the id and
 * so the row's key.
 */
const article = (libelle: string, familleId: string | null = null, ...codesBarre: string[]) =>
  ({ id: libelle, libelle, familleId, codesBarre }) as unknown as ListedArticle;
const names = (articles: readonly ListedArticle[]) => articles.map(({ libelle }) => libelle);

test('families stand as their first article does, those whose id is a number before all others', () => {
  // The keys 9 and 12 come first, in rising order. The others follow as first met: A opens the
  // group without a family, which D joins later, then B opens f.
  const articles = [article('A'), article('B', 'f'), article('C', '12'), article('D'), article('E', '9')];
  expect(articleRows(articles, 'byFamily').map(({ key }) => key)).toEqual([
    ...['header-9', 'E', 'header-12', 'C'],
    ...['header-sans-famille', 'A', 'D', 'header-f', 'B'],
  ]);
});

test('from A to Z neither capitals nor accents count', () => {
  const articles = ['Zoo', 'école', 'Banana', 'Ecole', 'apple'].map((libelle) => article(libelle));
  // "école" and "Ecole" compare as equal, so they keep the order they came in.
  expect(names(sortAlphabetically(articles))).toEqual(['apple', 'Banana', 'école', 'Ecole', 'Zoo']);
});

// Blank text finds everything, and part of a barcode is enough. Family and search must both match,
// so 7610 finds nothing in "chaud".
test.each([
  ['  ', null, ['CAFÉ', 'THÉ']],
  ['cafe', null, ['CAFÉ']],
  ['7610', null, ['THÉ']],
  ['7610', 'chaud', []],
  ['', 'chaud', ['CAFÉ']],
])('"%s" in the family %s finds %j', (search, familleId, found) => {
  const articles = [article('CAFÉ', 'chaud'), article('THÉ', 'froid', '7610000000017')];
  expect(names(filterArticles(articles, { familleId, search }))).toEqual(found);
});
