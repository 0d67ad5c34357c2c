/*
 * Stores an active production centre that prints one ticket, with the optional parts of its slips
 * switched off. It gets no printer unless `values` names one in `imprimanteId`, as
 * `addPrepStation` does.
 */
import { RealmService } from '../data/RealmService';
import type { CentreProduction } from '../data/records';

/** Adds a kitchen or a bar, which is called like its id. */
export function addStation(id: string, values: Partial<CentreProduction> = {}) {
  const realm = RealmService.getRealm();
  const now = new Date();
  realm.write(() =>
    realm.create('CentreProduction', {
      id,
      libelle: id,
      espacementEntete: 0,
      unArticleParBon: false,
      imprimerQuantitesSousArticles: false,
      imprimerNomCentre: false,
      imprimerDateHeure: false,
      imprimerNomVendeur: false,
      imprimerSeparateurPlats: false,
      neParCumulerArticles: false,
      nombreTickets: 1,
      actif: true,
      dateCreation: now,
      dateModification: now,
      ...values,
    }),
  );
}
