/*
 * Looks up a currency in the remembered list, whatever the case of the code asked for.
 */
import type { Devise } from '../records';
import { devises } from './devises';

export function findDevise(code: string): Devise | null {
  const wanted = code.toUpperCase();
  return devises().find((devise) => devise.code === wanted) ?? null;
}
