/*
 * Keeps the list of currencies and finds one in it by its code.
 */
import type { Devise } from '../records';
import { remembered } from '../remembered';

/** Every currency, in order of creation. */
export const devises = remembered(['Devise'], (realm) => realm.all('Devise').toArray());

export function findDevise(code: string): Devise | null {
  // Only the wanted code is put in upper case: 'eur' finds 'EUR', but a record stored as 'eur' is
  // never found.
  const wanted = code.toUpperCase();
  return devises().find((devise) => devise.code === wanted) ?? null;
}
