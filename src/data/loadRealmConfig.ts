import { remembered } from './remembered';
import type { SettingKey } from './settings/SETTINGS';

/** Should two rows ever share a key, the first one counts. */
const settings = remembered(['Configuration'], (realm) => {
  const values = new Map<string, string>();
  for (const { cle, valeur } of realm.all('Configuration')) if (!values.has(cle)) values.set(cle, valeur);
  return values;
});

/** The setting's text, null without one. Throws as long as the database isn't open. */
export function loadRealmConfig(cle: SettingKey): string | null {
  return settings().get(cle) ?? null;
}
