import { RealmService } from '../data/RealmService';
import type { CentreProduction } from '../data/records';
import { addPrinter } from './addPrinter';
import { addStation } from './addStation';

/**
 * A station with a printer at this address that wants as little on its slips as can be, and a family whose dishes it makes;
 * all have this id.
 */
export function addPrepStation(
  id: string,
  printer: Parameters<typeof addPrinter>[1],
  values: Partial<CentreProduction> = {},
): void {
  const realm = RealmService.getRealm();
  addPrinter(id, printer, { largeurCaracteres: 24 });
  addStation(id, { imprimanteId: id, ...values });
  realm.write(() => realm.create('Famille', { id, libelle: id, centresProduction: [id] }));
}
