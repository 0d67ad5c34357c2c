import { answerOr } from './answerOr';
import { isValidSetting } from './isValidSetting';
import { loadRealmConfig } from './loadRealmConfig';
import { RealmService } from './RealmService';
import type { Configuration } from './records';
import type { SettingKey } from './settings/SETTINGS';
import { type SettingValues, storeSettings } from './settings/storeSettings';
import { writeSetting } from './writeSetting';

const HEADER_KEYS = [
  ...(['nom_entreprise', 'adresse_entreprise', 'telephone_entreprise', 'email_entreprise'] as const),
  ...(['site_web_entreprise', 'pays', 'numero_tva', 'message_accueil'] as const),
];

const GENERAL_DEFAULTS = {
  code_caisse: '',
  nom_entreprise: '',
  pays: 'CH',
  tva_entreprise: 'TVA CHE',
  devise_defaut: 'CHF',
};

type HeaderConfigurations = Record<(typeof HEADER_KEYS)[number], string>;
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
    return Object.fromEntries(
      HEADER_KEYS.map((cle) => [cle, ConfigurationManagerService.getConfiguration(cle) ?? '']),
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
