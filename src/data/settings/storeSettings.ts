/*
 * Stores several settings in one transaction, handing each to `writeSetting` with the same realm,
 * so that an error on one undoes those before it.
 */
import { RealmService } from '../RealmService';
import { writeSetting } from '../writeSetting';
import type { SettingKey } from './SETTINGS';

export type SettingValues = Readonly<Partial<Record<SettingKey, string>>>;

/** Writes these settings, all or none. A failure reaches the caller. */
export function storeSettings(values: SettingValues): void {
  const realm = RealmService.getRealm();
  realm.write(() => {
    // `Object.entries` forgets the key type, hence the cast.
    for (const [cle, valeur] of Object.entries(values) as [SettingKey, string][]) {
      const categorie = cle === 'message_accueil' ? 'ticket' : 'general';
      writeSetting(realm, cle, valeur, {
        categorie,
        obligatoire: cle === 'nom_entreprise' || cle === 'pays',
      });
    }
  });
}
