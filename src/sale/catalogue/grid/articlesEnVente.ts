import { serializeActiveArticles } from '../../../data/preload/serializeActiveArticles';
import { remembered } from '../../../data/remembered';

/** What is sold now, by id, with its option groups. */
export const articlesEnVente = remembered(
  ['Article', 'GroupeOptions', 'Famille'],
  (realm) => new Map(serializeActiveArticles(realm).map((article) => [article.id, article])),
);
