import type { Article, GroupeOptions } from '../data/records';
import { withOnce } from './recordLists';

/** Makes the article an option of the group. It may be one of several groups, and links to the last. */
export function addOption(article: Article, groupe: GroupeOptions): void {
  article.groupeOptions = groupe;
  groupe.sousArticles = withOnce(groupe.sousArticles, article);
}
