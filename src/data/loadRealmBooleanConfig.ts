import { loadRealmConfig } from './loadRealmConfig';
import type { SettingKey } from './settings/SETTINGS';

/** Only "true" and "false" count as written. */
export function loadRealmBooleanConfig(cle: SettingKey, otherwise = true): boolean {
  const valeur = loadRealmConfig(cle);
  return valeur === 'true' || (valeur !== 'false' && otherwise);
}
