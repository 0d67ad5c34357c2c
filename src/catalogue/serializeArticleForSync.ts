/*
 * Flattens an article record into plain values, with linked records reduced to their ids and dates
 * to ISO text.
 */
import type { Article } from '../data/records';

/** An article as `tellOthers` is given it: its links as ids. */
export function serializeArticleForSync(article: Article) {
  // With `||`, an empty text or a price of 0 in the optional fields becomes null, while `prix` and
  // `stock` pass unchanged, 0 included. A missing link gives null, and the ids of the option
  // groups keep the article's order.
  return {
    id: article.id,
    libelle: article.libelle,
    code: article.code || null,
    prix: article.prix,
    prixSurPlace: article.prixSurPlace || null,
    prixEmporte: article.prixEmporte || null,
    prixType: article.prixType || 'unique',
    typeArticle: article.typeArticle || 'normal',
    articleParentId: article.articleParent?.id ?? null,
    familleId: article.famille?.id ?? null,
    sousFamilleId: article.sousFamille?.id ?? null,
    tvaId: article.tva?.id ?? null,
    groupeOptionsId: article.groupeOptions?.id ?? null,
    groupesOptionsIds: article.groupesOptions.map(({ id }) => id),
    actif: article.actif,
    stock: article.stock,
    image: article.image || null,
    libelleProduction: article.libelleProduction || null,
    dateCreation: article.dateCreation.toISOString(),
    dateModification: article.dateModification?.toISOString() ?? null,
    codesBarre: article.codesBarre,
  };
}
