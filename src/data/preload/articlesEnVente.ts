import { remembered } from '../remembered';
import { serializeActiveArticles } from './serializeActiveArticles';

/** What is sold now, by id, with its option groups. */
export const articlesEnVente = remembered(
  ['Article', 'GroupeOptions', 'Famille', 'SousFamille', 'TVA'],
  (realm) => new Map(serializeActiveArticles(realm).map((article) => [article.id, article])),
);
