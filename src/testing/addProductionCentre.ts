import { RealmService } from '../data/RealmService';
import type { CentreProduction } from '../data/records';
import { addPrinter } from './addPrinter';

/**
 * A centre with a printer at this address that wants as little on its slips as can be, and a family whose dishes it makes;
 * all have this id.
 */
export function addProductionCentre(
  id: string,
  printer: Parameters<typeof addPrinter>[1],
  values: Partial<CentreProduction> = {},
): void {
  const realm = RealmService.getRealm();
  const now = new Date();
  addPrinter(id, printer, { largeurCaracteres: 24 });
  realm.write(() => {
    realm.create('CentreProduction', {
      ...{ id, libelle: id, imprimanteId: id, nombreTickets: 1, actif: true, espacementEntete: 0 },
      ...{ unArticleParBon: false, neParCumulerArticles: false, imprimerNomCentre: false },
      ...{ imprimerDateHeure: false, imprimerNomVendeur: false, imprimerSeparateurPlats: false },
      ...{ imprimerQuantitesSousArticles: false, dateCreation: now, dateModification: now },
      ...values,
    });
    realm.create('Famille', { id, libelle: id, centresProduction: [id] });
  });
}
