import { generateUUID } from '../generateUUID';
import type { Devise } from '../records';
import type { ObjectStore } from '../store/ObjectStore';
import { rebaseTaux, TAUX_INITIAL } from './tauxDeChange';

/** The currency that a country's registers sell in. */
export function deviseDuPays(pays: string): 'CHF' | 'EUR' {
  return pays === 'FR' ? 'EUR' : 'CHF';
}

const NOMS = new Map([
  ['CHF', { libelle: 'Franc Suisse', symbole: 'CHF' }],
  ['EUR', { libelle: 'Euro', symbole: '€' }],
  ['USD', { libelle: 'Dollar américain', symbole: '$' }],
  ['GBP', { libelle: 'Livre sterling', symbole: '£' }],
]);

/** Name and symbol of a currency of which only the code is known. */
function nomDevise(code: string): { readonly libelle: string; readonly symbole: string } {
  return NOMS.get(code) ?? { libelle: code, symbole: code };
}

/** Adds an active currency of which only the code is known. Runs inside the caller's write transaction. */
export function createDeviseFromCode(
  realm: ObjectStore,
  code: string,
  tauxChange: number,
  ordre: number,
): Devise {
  const now = new Date();
  return realm.create('Devise', {
    id: generateUUID(),
    code,
    ...nomDevise(code),
    tauxChange,
    actif: true,
    ordre,
    dateCreation: now,
    dateModification: now,
  });
}

/** A register's own currency and the one that its customers are most likely to bring besides. */
export function createDevisesFor(realm: ObjectStore, code: string): void {
  createDeviseFromCode(realm, code, 1, 0);
  createDeviseFromCode(realm, code === 'EUR' ? 'CHF' : 'EUR', TAUX_INITIAL, 1);
}

/**
 * The currencies that a register starts with, their rates relative to its default currency. Runs inside the
 * caller's write transaction.
 */
export function createFirstDevises(realm: ObjectStore, defaut = 'CHF'): void {
  createDeviseFromCode(realm, 'CHF', 1, 0);
  createDeviseFromCode(realm, 'EUR', TAUX_INITIAL, 1);
  rebaseTaux(realm, defaut);
}
