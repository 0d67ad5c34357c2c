import { RealmService } from './RealmService';
import { seedConfigurations } from './seedConfigurations';

/** Keeps the default settings in place, at every start. Failures reach the caller. */
export const DefaultConfigService = {
  /** Never touches a setting that is there, whatever it holds. */
  initializeDefaultConfigurations(): void {
    const realm = RealmService.getRealm();
    realm.write(() => seedConfigurations(realm));
  },

  /** Four rows of buttons were the former default: a row that somebody has chosen has a date of change. */
  fixExistingConfigurations(): void {
    const realm = RealmService.getRealm();
    const rows = realm.all('Configuration').where({ cle: 'grid_rows' }).first();
    if (rows?.valeur !== '4' || rows.dateModification) return;
    realm.write(() => {
      rows.valeur = '2';
      rows.dateModification = new Date();
    });
  },
};
