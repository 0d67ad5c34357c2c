import type { ObjectStore } from '../store/ObjectStore';
import { createDeviseFromCode } from './createDeviseFromCode';
import { rebaseTaux } from './rebaseTaux';
import { TAUX_INITIAL } from './TAUX_INITIAL';

/**
 * The currencies that a register starts with, their rates relative to its default currency. Runs inside the
 * caller's write transaction.
 */
export function createFirstDevises(realm: ObjectStore, defaut = 'CHF'): void {
  createDeviseFromCode(realm, 'CHF', 1, 0);
  createDeviseFromCode(realm, 'EUR', TAUX_INITIAL, 1);
  rebaseTaux(realm, defaut);
}
