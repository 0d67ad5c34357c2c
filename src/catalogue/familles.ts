/*
 * Reads the families as plain id and name pairs, which `AddArticleModal` offers as a filter.
 */
import { remembered } from '../data/remembered';

export type FamilleChoice = { readonly id: string; readonly libelle: string };

/** Every family by name. */
export const familles = remembered(['Famille'], (realm): readonly FamilleChoice[] =>
  Array.from(realm.all('Famille').sortBy('libelle'), ({ id, libelle }) => ({ id, libelle })),
);
