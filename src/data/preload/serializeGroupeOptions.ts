import type { GroupeOptions } from '../records';
import type { SerializedGroupeOptions } from './SerializedGroupeOptions';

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
      const { id, libelle, prix, prixType, typeArticle, actif, famille } = option;
      return {
        id,
        libelle,
        nom: libelle,
        prix,
        prixType,
        typeArticle,
        actif,
        familleId: famille?.id ?? null,
      };
    }),
  };
}
