import { holds } from '../store/conditions';
import type { ObjectStore } from '../store/ObjectStore';
import type { SerializedGroupeOptions } from './SerializedGroupeOptions';
import { serializeGroupeOptions } from './serializeGroupeOptions';

/** Plain copies of the option groups that are offered with one article. */
export function buildGroupesOptionsPlain(realm: ObjectStore, articleId: string): SerializedGroupeOptions[] {
  const article = realm.find('Article', articleId);
  if (!article) return [];
  return realm
    .all('GroupeOptions')
    .where({ articles: holds(article) })
    .toArray()
    .map(serializeGroupeOptions);
}
