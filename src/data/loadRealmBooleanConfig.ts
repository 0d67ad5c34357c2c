import { loadRealmConfig } from './loadRealmConfig';

/** Only "true" and "false" count as written. */
export function loadRealmBooleanConfig(cle: string, otherwise = true): boolean {
  const valeur = loadRealmConfig(cle);
  return valeur === 'true' || (valeur !== 'false' && otherwise);
}
