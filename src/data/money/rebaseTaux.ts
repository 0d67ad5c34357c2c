import type { ObjectStore } from '../store/ObjectStore';
import { arrondiTaux } from './arrondiTaux';
import { TAUX_INITIAL } from './TAUX_INITIAL';

/** Makes every rate relative to a new default currency. Runs inside the caller's write transaction. */
export function rebaseTaux(realm: ObjectStore, code: string): void {
  const devises = realm.all('Devise').toArray();
  const former = devises.find((devise) => devise.code === code)?.tauxChange || TAUX_INITIAL;
  const dateModification = new Date();
  for (const devise of devises) {
    devise.tauxChange = devise.code === code ? 1 : arrondiTaux(devise.tauxChange / former);
    devise.dateModification = dateModification;
  }
}
