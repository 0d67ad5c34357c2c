import type { ObjectStore } from '../../src/data/store/ObjectStore';

const SUITES = { Plats: 1, Viandes: 1, Poissons: 1, Fromages: 1, Pizzas: 1, Desserts: 2 };

/** Lets these families wait until their course is called. Runs inside the caller's write transaction. */
export function writeSuites(realm: ObjectStore): void {
  for (const [libelle, niveau] of Object.entries(SUITES))
    realm.all('Famille').where({ libelle }).first()!.niveauSuiteDefaut = niveau;
}
