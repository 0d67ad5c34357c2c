/*
 * Turns an article record into a plain object: linked records are cut down to the few fields that
 * readers need, and a missing link becomes null. The option groups are passed through as given,
 * without a copy, so articles can share them; when none are given the list is empty.
 */
import type { Article } from '../records';
import type { SerializedArticle } from './SerializedArticle';

type Options = { readonly groupesOptions?: SerializedArticle['groupesOptions'] };

/**
 * A missing record comes back as the null it was.
 */
const named = (record: { readonly id: string; readonly libelle: string } | null) =>
  record && { id: record.id, libelle: record.libelle };

/**
 * Keeps the rate and its dates too, which `named` would drop.
 */
function copyTva(tva: Article['tva']): SerializedArticle['tva'] {
  if (!tva) return null;
  const { id, libelle, taux, dateDeb, dateFin } = tva;
  return { id, libelle, taux, dateDeb, dateFin };
}

/** A plain copy of the article. Its option groups are those given: finding them one article at a time is slow. */
export function serializeRealmArticle(article: Article, options?: Options): SerializedArticle;
/**
 * For callers whose article may be missing: they get null back and must check for it, which the
 * signature above spares the others.
 */
export function serializeRealmArticle(
  article: Article | null | undefined,
  options?: Options,
): SerializedArticle | null;
export function serializeRealmArticle(
  article: Article | null | undefined,
  { groupesOptions = [] }: Options = {},
): SerializedArticle | null {
  if (!article) return null;
  const { libelle } = article;
  return {
    id: article.id,
    libelle,
    nom: libelle,
    code: article.code,
    prix: article.prix,
    prixSurPlace: article.prixSurPlace,
    prixEmporte: article.prixEmporte,
    prixType: article.prixType,
    typeArticle: article.typeArticle,
    actif: article.actif,
    stock: article.stock,
    image: article.image,
    dateCreation: article.dateCreation,
    dateModification: article.dateModification,
    famille: named(article.famille),
    sousFamille: named(article.sousFamille),
    tva: copyTva(article.tva),
    groupeOptions: named(article.groupeOptions),
    codesBarre: article.codesBarre,
    articleParentId: article.articleParent?.id ?? null,
    groupesOptions,
  };
}
