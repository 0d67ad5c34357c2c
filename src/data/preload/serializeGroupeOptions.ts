import type { Article, GroupeOptions } from '../records';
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

/** As the article's form orders them; groups that the article itself doesn't list come last. */
export function inOrderOf(
  article: Article,
  groupes: readonly SerializedGroupeOptions[] = [],
): readonly SerializedGroupeOptions[] {
  if (groupes.length < 2) return groupes;
  const ids = article.groupesOptions.map(({ id }) => id);
  const placeOf = ({ id }: SerializedGroupeOptions) => (ids.includes(id) ? ids.indexOf(id) : ids.length);
  return groupes.toSorted((a, b) => placeOf(a) - placeOf(b));
}

/** Plain copies of the option groups that are offered with one article. */
export function buildGroupesOptionsPlain(
  realm: ObjectStore,
  articleId: string,
): readonly SerializedGroupeOptions[] {
  const article = realm.find('Article', articleId);
  if (!article) return [];
  const groupes = realm.all('GroupeOptions').where({ articles: holds(article) });
  return inOrderOf(article, groupes.toArray().map(serializeGroupeOptions));
}
