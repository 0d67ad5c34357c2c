import type { GroupeOptions } from '../records';
import { holds } from '../store/conditions';
import type { ObjectStore } from '../store/ObjectStore';
import type { SerializedGroupeOptions } from './SerializedArticle';

/** A plain copy of the group with all of its options, the inactive ones too. */
export function serializeGroupeOptions(groupe: GroupeOptions): SerializedGroupeOptions {
  return {
    id: groupe.id,
    libelle: groupe.libelle,
    choixMin: groupe.choixMin,
    choixMax: groupe.choixMax,
    forcerPrix: groupe.forcerPrix,
    prixForce: groupe.prixForce,
    actif: groupe.actif,
    sousArticles: groupe.sousArticles.map((option) => {
      const { id, libelle, prix, prixSurPlace, prixEmporte, prixType, typeArticle, actif, famille } = option;
      return {
        id,
        libelle,
        nom: libelle,
        prix,
        prixSurPlace,
        prixEmporte,
        prixType,
        typeArticle,
        actif,
        familleId: famille?.id ?? null,
      };
    }),
  };
}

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
