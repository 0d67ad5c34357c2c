import { rebaseTaux } from './money/tauxDeChange';
import { RealmService } from './RealmService';
import type { SettingKey } from './settings/SETTINGS';
import type { ObjectStore } from './store/ObjectStore';

type NewRow = {
  readonly id?: string;
  readonly type?: string;
  readonly description?: string;
  readonly categorie?: string;
  readonly obligatoire?: boolean;
};

/**
 * Writes one setting inside the caller's write transaction. `newRow` says how the row is filed when there is
 * none yet. With the default currency, all exchange rates change along.
 */
export function writeSetting(realm: ObjectStore, cle: SettingKey, valeur: string, newRow: NewRow = {}): void {
  const row = realm.all('Configuration').where({ cle }).first();
  if (cle === 'devise_defaut' && (row?.valeur || 'CHF') !== (valeur || 'CHF'))
    rebaseTaux(realm, valeur || 'CHF');
  const now = new Date();
  if (row) {
    row.valeur = valeur;
    row.dateModification = now;
    return;
  }
  realm.create('Configuration', {
    id: RealmService.generateUUID(),
    cle,
    valeur,
    type: 'string',
    description: `Configuration ${cle}`,
    categorie: 'general',
    obligatoire: false,
    dateCreation: now,
    dateModification: now,
    ...newRow,
  });
}
