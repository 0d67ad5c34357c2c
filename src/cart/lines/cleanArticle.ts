/*
 * Copies field by field, so what isn't named here, such as famille, doesn't reach the line; a new
 * member has to be added by hand. Option groups and their options become new objects, and missing
 * lists become empty ones.
 */
import type { ArticleVendu } from '../ArticleVendu';

/** The plain copy of an article that a line keeps: it survives changes of the catalogue and being saved as text. */
export function cleanArticle(article: ArticleVendu): ArticleVendu {
  const { id, libelle, nom, prix, prixType, couleur, typeArticle, actif } = article;
  // selectedOptions, like sousArticles below, is passed on by reference: changing it in place
  // would change the source article too.
  const { selectedOptions, optionsMode, originalQuantity, itemIndex } = article;
  return {
    id,
    libelle,
    nom,
    prix,
    prixType,
    couleur,
    typeArticle,
    actif,
    groupesOptions: (article.groupesOptions ?? []).map((groupe) => ({
      id: groupe.id,
      libelle: groupe.libelle,
      choixMin: groupe.choixMin,
      choixMax: groupe.choixMax,
      forcerPrix: groupe.forcerPrix,
      prixForce: groupe.prixForce,
      actif: groupe.actif,
      sousArticles: (groupe.sousArticles ?? []).map((option) => ({
        id: option.id,
        libelle: option.libelle,
        nom: option.nom,
        prix: option.prix,
        prixType: option.prixType,
        typeArticle: option.typeArticle,
        actif: option.actif,
      })),
    })),
    selectedOptions,
    optionsMode,
    originalQuantity,
    itemIndex,
    sousArticles: article.sousArticles ?? [],
  };
}
