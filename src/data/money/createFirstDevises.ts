import type { ObjectStore } from '../store/ObjectStore';
import { creerDevise } from './creerDevise';
import { TAUX_INITIAL } from './TAUX_INITIAL';

/** The currencies that a register starts with. Runs inside the caller's write transaction. */
export function createFirstDevises(realm: ObjectStore): void {
  creerDevise(realm, 'CHF', 1, 0);
  creerDevise(realm, 'EUR', TAUX_INITIAL, 1);
}
