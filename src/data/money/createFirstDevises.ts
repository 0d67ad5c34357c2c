import type { ObjectStore } from '../store/ObjectStore';
import { createDeviseFromCode } from './createDeviseFromCode';
import { TAUX_INITIAL } from './TAUX_INITIAL';

/** The currencies that a register starts with. Runs inside the caller's write transaction. */
export function createFirstDevises(realm: ObjectStore): void {
  createDeviseFromCode(realm, 'CHF', 1, 0);
  createDeviseFromCode(realm, 'EUR', TAUX_INITIAL, 1);
}
