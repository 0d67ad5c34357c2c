import type { ObjectStore } from '../store/ObjectStore';
import type { SerializedArticle, SerializedGroupeOptions } from './SerializedArticle';
import { inOrderOf, serializeGroupeOptions } from './serializeGroupeOptions';
import { serializeRealmArticle } from './serializeRealmArticle';

/**
 * Plain copies of all articles on sale with their option groups. Each group is copied once and shared by its
 * articles.
 */
export function serializeActiveArticles(realm: ObjectStore): SerializedArticle[] {
  const groupes = new Map<string, SerializedGroupeOptions[]>();
  for (const groupe of realm.all('GroupeOptions')) {
    const copy = serializeGroupeOptions(groupe);
    for (const { id } of groupe.articles) {
      const others = groupes.get(id);
      if (others) others.push(copy);
      else groupes.set(id, [copy]);
    }
  }
  return realm
    .all('Article')
    .where({ actif: true })
    .toArray()
    .map((article) =>
      serializeRealmArticle(article, { groupesOptions: inOrderOf(article, groupes.get(article.id)) }),
    );
}
