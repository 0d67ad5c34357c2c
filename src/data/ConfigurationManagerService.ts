import { answerOr } from './answerOr';
import { isValidSetting } from './isValidSetting';
import { loadRealmConfig } from './loadRealmConfig';
import { RealmService } from './RealmService';
import type { Configuration } from './records';
import type { SettingKey } from './settings/SETTINGS';
import { type SettingValues, storeSettings } from './settings/storeSettings';
import { writeSetting } from './writeSetting';

const HEADER_CATEGORIES = {
  nom_entreprise: 'general',
  adresse_entreprise: 'general',
  telephone_entreprise: 'general',
  email_entreprise: 'general',
  site_web_entreprise: 'general',
  pays: 'general',
  numero_tva: 'general',
  message_accueil: 'ticket',
} as const;

const GENERAL_DEFAULTS = {
  code_caisse: '',
  nom_entreprise: '',
  pays: 'CH',
  tva_entreprise: 'TVA CHE',
  devise_defaut: 'CHF',
};

type HeaderConfigurations = Record<keyof typeof HEADER_CATEGORIES, string>;
type GeneralSettings = typeof GENERAL_DEFAULTS;

function updateGroup(values: SettingValues, failure: string): boolean {
  return answerOr(false, failure, () => {
    storeSettings(values);
    return true;
  });
}

/** The register's settings: one row a key, always text. Nothing here throws. */
export const ConfigurationManagerService = {
  /** Null without a row; the reader has its own default then. */
  getConfiguration(cle: SettingKey): string | null {
    return answerOr(null, `Erreur lors de la récupération de la configuration ${cle}:`, () =>
      loadRealmConfig(cle),
    );
  },

  getConfigurationsByCategory(categorie: string): Configuration[] {
    return answerOr([], `Erreur lors de la récupération des configurations ${categorie}:`, () =>
      RealmService.getReadable().all('Configuration').where({ categorie }).toArray(),
    );
  },

  /** False when the write failed; the former value then stays. */
  updateConfiguration(cle: SettingKey, valeur: string): boolean {
    return answerOr(false, `Erreur lors de la mise à jour de la configuration ${cle}:`, () => {
      const realm = RealmService.getRealm();
      realm.write(() => writeSetting(realm, cle, valeur));
      return true;
    });
  },

  /** What stands at the top of receipts; empty text for what is missing. */
  getHeaderConfigurations(): HeaderConfigurations {
    const rows = {
      general: ConfigurationManagerService.getConfigurationsByCategory('general'),
      ticket: ConfigurationManagerService.getConfigurationsByCategory('ticket'),
    };
    return Object.fromEntries(
      Object.entries(HEADER_CATEGORIES).map(([cle, categorie]) => [
        cle,
        rows[categorie].find((row) => row.cle === cle)?.valeur ?? '',
      ]),
    ) as HeaderConfigurations;
  },

  /** All of the group or nothing. */
  updateHeaderConfigurations(values: SettingValues): boolean {
    return updateGroup(values, "Erreur lors de la mise à jour des configurations d'en-tête:");
  },

  getGeneralSettings(): GeneralSettings {
    return Object.fromEntries(
      Object.entries(GENERAL_DEFAULTS).map(([cle, missing]) => [
        cle,
        ConfigurationManagerService.getConfiguration(cle as keyof GeneralSettings) || missing,
      ]),
    ) as GeneralSettings;
  },

  /** All of the group or nothing. */
  updateGeneralSettings(values: SettingValues): boolean {
    return updateGroup(values, 'Erreur lors de la mise à jour des paramètres généraux:');
  },

  validateConfiguration: isValidSetting,
};
