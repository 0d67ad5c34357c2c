import { remembered } from '../data/remembered';

export type GroupeChoice = {
  readonly id: string;
  readonly libelle: string;
  readonly choixMin: number;
  /** 0 where there is no maximum. */
  readonly choixMax: number;
  readonly forcerPrix: boolean;
  readonly prixForce: number | null;
  readonly actif: boolean;
  /** Of those that are offered. */
  readonly optionCount: number;
};

/** Every option group by name, inactive ones too. */
export const groupesOptions = remembered(['GroupeOptions', 'Article'], (realm): readonly GroupeChoice[] =>
  Array.from(realm.all('GroupeOptions').sortBy('libelle'), (groupe) => ({
    id: groupe.id,
    libelle: groupe.libelle,
    choixMin: groupe.choixMin,
    choixMax: groupe.choixMax,
    forcerPrix: groupe.forcerPrix,
    prixForce: groupe.prixForce,
    actif: groupe.actif,
    optionCount: groupe.sousArticles.filter(({ actif }) => actif).length,
  })),
);
