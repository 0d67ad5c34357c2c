/*
 * Supplies the taxes, profiles and active rules as plain copies in their stored order, and the
 * types of these copies. Pages display them and dialogs use them as the state before an edit.
 */
import { remembered } from '../../data/remembered';

/** What the pages of VAT list: copies, as the back office may delete the records. */
export const taxLists = {
  taxes: remembered(['Taxe'], (realm) =>
    Array.from(
      realm.all('Taxe').sortBy('ordre'),
      ({ id, libelle, taux, description, inclureDansPrix, actif }) => ({
        id,
        libelle,
        taux,
        description: description ?? '',
        inclureDansPrix,
        actif,
      }),
    ),
  ),
  profils: remembered(['ProfilTaxe'], (realm) =>
    Array.from(realm.all('ProfilTaxe').sortBy('ordre'), ({ id, nom, description, actif }) => ({
      id,
      nom,
      description,
      actif,
    })),
  ),
  regles: remembered(['ProfilTaxeRegle'], (realm) =>
    Array.from(
      realm.all('ProfilTaxeRegle').where({ actif: true }).sortBy('ordre'),
      ({ id, profilId, taxeId, condition }) => ({ id, profilId, taxeId, condition }),
    ),
  ),
};

/**
 * Derived from the copies, so a field added to a list above reaches the pages and dialogs without
 * a second declaration.
 */
export type ListedTaxe = ReturnType<typeof taxLists.taxes>[number];
export type ListedProfil = ReturnType<typeof taxLists.profils>[number];
export type ListedRegle = ReturnType<typeof taxLists.regles>[number];

/**
 * The number is printed with a point in every language: 2.6 gives "Taux Réduit (2.6%)".
 */
export const nameWithRate = ({ libelle, taux }: Pick<ListedTaxe, 'libelle' | 'taux'>) =>
  `${libelle} (${taux}%)`;
