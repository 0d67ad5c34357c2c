import type { ObjectStore } from '../../src/data/store/ObjectStore';

const SUITES = {
  ...{ Plats: 1, Viandes: 1, Poissons: 1, Fromages: 1, Pizzas: 1, Desserts: 2 },
  // Nobody waits for a beer, whichever course the table is at.
  ...{ 'Boissons froides': 0, 'Boissons chaudes': 0, Bières: 0, Vins: 0, 'Apéritifs & spiritueux': 0 },
};

/** Gives these families their course: all but the first wait until theirs is called. Runs inside the caller's write transaction. */
export function writeSuites(realm: ObjectStore): void {
  for (const [libelle, niveau] of Object.entries(SUITES))
    realm.all('Famille').where({ libelle }).first()!.niveauSuiteDefaut = niveau;
}
