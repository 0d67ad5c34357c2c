import { InitializationService } from '../../data/InitializationService';
import { loadRealmConfig } from '../../data/loadRealmConfig';
import { createDeviseFromCode } from '../../data/money/createDeviseFromCode';
import { RealmService } from '../../data/RealmService';
import { peutChangerModeTiroir } from '../../data/settings/peutChangerModeTiroir';
import { filingOf, type SettingKey } from '../../data/settings/SETTINGS';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { writeSetting } from '../../data/writeSetting';
import { writeSurely } from '../../data/writeSurely';
import type { ProfileValues } from './ProfileValues';

type Rows = {
  readonly values: ProfileValues;
  /** Set by the former profile and not by this one. */
  readonly dropped: readonly string[];
  readonly name: string;
};

/** Makes the settings those of the profile, in one write. Answers which keys are the profile's from now on. */
export function writeProfileRows({ values, dropped, name }: Rows): Promise<string[]> {
  return writeSurely(() => {
    const realm = RealmService.getRealm();
    const theirs: string[] = [];
    for (const key of dropped) {
      const current = loadRealmConfig(key as SettingKey);
      if (!current) continue;
      // Refused now, it goes with a later profile.
      if (isRefused(realm, key, '')) theirs.push(key);
      else writeSetting(realm, key as SettingKey, '');
    }
    for (const [key, value] of Object.entries(values)) {
      const text = normalizeConfigValue(value);
      if (loadRealmConfig(key as SettingKey) !== text) {
        if (isRefused(realm, key, text)) continue;
        writeSetting(realm, key as SettingKey, text);
        if (key === 'devise_defaut') ownCurrency(realm, text || 'CHF');
      }
      theirs.push(key);
    }
    if (loadRealmConfig('assigned_config_name') !== name)
      writeSetting(realm, 'assigned_config_name', name, filingOf('assigned_config_name'));
    return theirs;
  });
}

/** What would harm the register as it stands now; the rest of the profile counts all the same. */
function isRefused(realm: ObjectStore, key: string, value: string): boolean {
  if (key === 'devise_defaut' && InitializationService.isDeviseLocked()) {
    console.error('Surcharge back-office de la devise ignorée : des ventes existent déjà.');
    return true;
  }
  const isOpen = () => realm.all('SessionCaisse').where({ statut: 'ouverte' }).exists();
  return key === 'cash_drawer_mode' && !peutChangerModeTiroir(value || 'desactive', isOpen());
}

/** The default currency is what the others are measured by. */
function ownCurrency(realm: ObjectStore, code: string): void {
  const devise = realm.all('Devise').where({ code }).first();
  if (!devise) createDeviseFromCode(realm, code, 1, 0);
  else if (devise.tauxChange !== 1) Object.assign(devise, { tauxChange: 1, dateModification: new Date() });
}

function normalizeConfigValue(value: unknown): string {
  if (value === null || value === undefined) return '';
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}
