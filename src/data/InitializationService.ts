import { answerOr } from './answerOr';
import { ConfigurationManagerService } from './ConfigurationManagerService';
import { AccountingDayService } from './dates/AccountingDayService';
import { DeviseService } from './money/DeviseService';
import { RealmService } from './RealmService';
import type { SettingKey } from './settings/SETTINGS';
import { writePays } from './writePays';

const FIRST_SETTINGS = [
  ['code_caisse', '1'],
  ['devise_defaut', 'CHF'],
  ['pays', 'CH'],
] as const;

const isMissing = (cle: SettingKey) => !ConfigurationManagerService.getConfiguration(cle);

/** Gives a new register its number, its country and currency, and the start of its accounting day. */
export const InitializationService = {
  /** False when something couldn't be written. */
  async initializeDefaults(): Promise<boolean> {
    const devises = await InitializationService.initializeDefaultDevises();
    const configuration = await InitializationService.initializeDefaultConfiguration();
    return devises && configuration;
  },

  async initializeDefaultDevises(): Promise<boolean> {
    DeviseService.initializeDefaultDevises();
    return DeviseService.getAllDevises().length > 0;
  },

  /** Only writes what is missing. */
  async initializeDefaultConfiguration(): Promise<boolean> {
    let written = true;
    for (const [cle, valeur] of FIRST_SETTINGS) {
      if (isMissing(cle)) written = ConfigurationManagerService.updateConfiguration(cle, valeur) && written;
    }
    if (isMissing(AccountingDayService.CONFIG_KEY)) {
      written = (await AccountingDayService.saveSettings({})) && written;
    }
    return written;
  },

  needsInitialization(): boolean {
    return (
      DeviseService.getAllDevises().length === 0 ||
      isMissing(AccountingDayService.CONFIG_KEY) ||
      FIRST_SETTINGS.some(([cle]) => isMissing(cle))
    );
  },

  /** Once something was sold, amounts can no longer change their currency. Locked in doubt. */
  isDeviseLocked(): boolean {
    return answerOr(true, 'Vérification du verrou de devise impossible:', () =>
      RealmService.getReadable().all('Ticket').where({ statut: 'finalise' }).exists(),
    );
  },

  /** False, and nothing changed, when sales exist or the write fails. */
  async appliquerPaysEtDevise(pays: string): Promise<boolean> {
    if (InitializationService.isDeviseLocked()) {
      console.error('Changement de pays refusé : des ventes existent déjà sur cette caisse.');
      return false;
    }
    return answerOr(false, 'Erreur lors du changement de pays:', () => {
      const realm = RealmService.getRealm();
      realm.write(() => writePays(realm, pays));
      return true;
    });
  },
};
