import { isValidSetting } from './isValidSetting';
import { RealmService } from './RealmService';
import type { Configuration } from './records';
import { remembered } from './remembered';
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

/** Should two rows ever share a key, the first one counts. */
const settings = remembered(['Configuration'], (realm) => {
  const values = new Map<string, string>();
  for (const { cle, valeur } of realm.all('Configuration')) if (!values.has(cle)) values.set(cle, valeur);
  return values;
});

function updateGroup(
  values: Readonly<Record<string, string>>,
  newRow: (cle: string) => { categorie: string; obligatoire: boolean },
  failure: string,
): boolean {
  try {
    const realm = RealmService.getRealm();
    realm.write(() => {
      for (const [cle, valeur] of Object.entries(values)) writeSetting(realm, cle, valeur, newRow(cle));
    });
    return true;
  } catch (error) {
    console.error(failure, error);
    return false;
  }
}

const isObligatory = (cle: string) => cle === 'nom_entreprise' || cle === 'pays';

/** The register's settings: one row a key, always text. Nothing here throws. */
export const ConfigurationManagerService = {
  /** Null without a row; the reader has its own default then. */
  getConfiguration(cle: string): string | null {
    try {
      return settings().get(cle) ?? null;
    } catch (error) {
      console.error(`Erreur lors de la récupération de la configuration ${cle}:`, error);
      return null;
    }
  },

  getConfigurationsByCategory(categorie: string): Configuration[] {
    try {
      return RealmService.getRealm().all('Configuration').where({ categorie }).toArray();
    } catch (error) {
      console.error(`Erreur lors de la récupération des configurations ${categorie}:`, error);
      return [];
    }
  },

  /** False when the write failed; the former value then stays. */
  updateConfiguration(cle: string, valeur: string): boolean {
    try {
      const realm = RealmService.getRealm();
      realm.write(() => writeSetting(realm, cle, valeur));
      return true;
    } catch (error) {
      console.error(`Erreur lors de la mise à jour de la configuration ${cle}:`, error);
      return false;
    }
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
  updateHeaderConfigurations(values: Readonly<Record<string, string>>): boolean {
    return updateGroup(
      values,
      (cle) => ({
        categorie: cle === 'message_accueil' ? 'ticket' : 'general',
        obligatoire: isObligatory(cle),
      }),
      "Erreur lors de la mise à jour des configurations d'en-tête:",
    );
  },

  getGeneralSettings(): GeneralSettings {
    return Object.fromEntries(
      Object.entries(GENERAL_DEFAULTS).map(([cle, missing]) => [
        cle,
        ConfigurationManagerService.getConfiguration(cle) || missing,
      ]),
    ) as GeneralSettings;
  },

  /** All of the group or nothing. */
  updateGeneralSettings(values: Readonly<Record<string, string>>): boolean {
    return updateGroup(
      values,
      (cle) => ({ categorie: 'general', obligatoire: isObligatory(cle) }),
      'Erreur lors de la mise à jour des paramètres généraux:',
    );
  },

  validateConfiguration: isValidSetting,
};
