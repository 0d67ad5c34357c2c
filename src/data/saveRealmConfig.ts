/*
 * Turns the value into text, so that true becomes "true", and hands it to `writeSetting` with an
 * id and the key's filing.
 */
import { RealmService } from './RealmService';
import { filingOf, type SETTINGS } from './settings/SETTINGS';
import { writeSetting } from './writeSetting';

/** Writes one setting. A failure reaches the caller. */
export function saveRealmConfig(cle: keyof typeof SETTINGS, valeur: string | number | boolean): void {
  const realm = RealmService.getRealm();
  realm.write(() =>
    writeSetting(realm, cle, String(valeur), { id: `${cle}_${Date.now()}`, ...filingOf(cle) }),
  );
}
