/*
 * Looks up records by id and throws where there is none, so callers get a record without checking
 * for null.
 */
import type { Article, GroupeOptions } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';

export function findArticle(realm: ObjectStore, id: string): Article {
  const article = realm.find('Article', id);
  if (!article) throw new Error('Article non trouvé');
  return article;
}

export function findGroupe(realm: ObjectStore, id: string): GroupeOptions {
  const groupe = realm.find('GroupeOptions', id);
  if (!groupe) throw new Error("Groupe d'options non trouvé");
  return groupe;
}
