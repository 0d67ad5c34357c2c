import { LARGEST_CATALOGUE } from '../../cloud/client/askBackOffice';
import { replaceBase } from '../../cloud/replaceBase';
import { SorvakCloudService } from '../../cloud/SorvakCloudService';
import { InitializationService } from '../../data/InitializationService';
import { logFailure } from '../../data/logFailure';
import { CashierPreloadService } from '../../data/preload/CashierPreloadService';
import { REGISTER_EMPTIED_EVENT } from '../../data/REGISTER_EMPTIED_EVENT';
import { RealmService } from '../../data/RealmService';
import type { NewRecord } from '../../data/store/Stored';
import { writePays } from '../../data/writePays';
import { writeSurely } from '../../data/writeSurely';
import { i18n } from '../../i18n/i18n';
import { TextError } from '../../i18n/TextError';
import { deviceEvents } from '../../platform/deviceEvents';
import { isSafeAddress } from '../../platform/isSafeAddress';
import { platform } from '../../platform/platform';
import type { ConfigurationFile } from './ConfigurationFile';
import { emptyConfiguration } from './emptyConfiguration';
import { readConfigurationFile } from './readConfigurationFile';
import { VentesEnregistrees } from './VentesEnregistrees';
import { writeConfiguration } from './writeConfiguration';

type Consent = {
  /** Lets the import delete stored sales; without it a register that has sold something refuses. */
  readonly deletesSales?: boolean;
  /** Ends an import that hasn't begun to write. */
  readonly signal?: AbortSignal;
};

type Start = Consent & {
  /** Where the register stands; without it the country that was chosen before holds. */
  readonly pays?: string;
};

type ImportedConfiguration = ConfigurationFile & {
  /** The buttons that were created, folders included. */
  readonly boutonsEcran: readonly NewRecord<'BoutonEcran'>[];
};

const TIMEOUT = 10_000;
const CODE = /^[A-Z0-9]{4}-[A-Z0-9]{4}$/;

/** Programs a register in one step, from a file of the configurator service or from nothing. */
export const ConfigurationService = {
  /** The file behind a code such as "AB12-CD34". */
  loadConfiguration(code: string): Promise<ConfigurationFile> {
    return logFailure('Erreur lors du chargement de la configuration:', async () => {
      if (!CODE.test(code)) throw new Error(i18n.t('loadConfig.dialogs.invalidFormat'));
      const address = platform.settings.configuratorAddress;
      if (!address) throw new Error("L'adresse du service de configuration n'est pas réglée.");
      // The file brings operators with their PINs.
      if (!isSafeAddress(address)) throw new TextError('loadConfig.dialogs.unsafeAddress');
      const signal = AbortSignal.timeout(TIMEOUT);
      const answer = await platform.http
        .request({
          url: `${address.replace(/\/$/, '')}/configs/${code}.json`,
          headers: { 'Content-Type': 'application/json' },
          longestAnswer: LARGEST_CATALOGUE,
          signal,
        })
        .catch((error) => {
          throw signal.aborted ? new Error('Network request timed out') : error;
        });
      if (!answer.ok) throw new Error(`Erreur HTTP: ${answer.status}`);
      return readConfigurationFile(answer.json());
    });
  },

  /** Replaces what the register is programmed with; when that fails, the register is as it was. */
  async saveConfigurationToRealm(
    file: ConfigurationFile,
    isNew = false,
    consent: Consent = {},
  ): Promise<true> {
    await save(file, isNew, consent);
    return true;
  },

  loadAndSaveConfiguration(code: string, consent: Consent = {}): Promise<ImportedConfiguration> {
    return logFailure('Erreur lors du chargement et sauvegarde:', async () =>
      save(await ConfigurationService.loadConfiguration(code), false, consent),
    );
  },

  /** An empty catalogue and one manager. */
  createNewConfiguration(start: Start = {}): Promise<ImportedConfiguration> {
    return logFailure('Erreur lors de la création de la nouvelle configuration:', () =>
      save(emptyConfiguration(), true, start),
    );
  },
};

async function save(
  content: ConfigurationFile,
  isNew: boolean,
  { deletesSales = false, signal, pays }: Start,
): Promise<ImportedConfiguration> {
  const imported = await logFailure('Erreur lors de la sauvegarde dans Realm:', async () => {
    const file = readConfigurationFile(content);
    const isCodeCaisseKept = await SorvakCloudService.isCodeCaisseCloudLocked();
    const realm = RealmService.getRealm();
    /** Whether the register has to be emptied first. */
    const mayReplace = (): boolean => {
      signal?.throwIfAborted();
      const hasSales = InitializationService.isDeviseLocked();
      if (hasSales && !deletesSales) throw new VentesEnregistrees();
      return hasSales || realm.all('Article').exists();
    };
    mayReplace();
    const boutonsEcran = await replaceBase(() => {
      // The sync that held this up may have brought something.
      const isEmptied = mayReplace();
      return writeSurely(
        () => {
          if (pays) writePays(realm, pays);
          return writeConfiguration(realm, file, { isNew, isEmptied, isCodeCaisseKept });
        },
        isEmptied ? 'rebuild' : 'write',
      );
    });
    deviceEvents.emit(REGISTER_EMPTIED_EVENT);
    return { ...file, boutonsEcran };
  });
  // The sale screen must not open on the former catalogue.
  await CashierPreloadService.preloadCashierData().catch((error) => {
    console.error('Erreur lors du rechargement des données préchargées:', error);
  });
  return imported;
}
