import { BackupSyncService } from '../backup/BackupSyncService';
import { getCatalogVersions } from '../cloud/client/catalogMaps';
import { formerDeviceCodes } from '../cloud/client/formerDeviceCodes';
import { ConfigAuthorityService } from '../data/ConfigAuthorityService';
import { RealmService } from '../data/RealmService';
import { platform } from '../platform/platform';
import {
  applyDedoublonnage,
  buildImprimanteIntegree,
  type ModeleIntegre,
  planDedoublonnage,
  reprendreImprimantes,
} from './built_in/imprimantesIntegrees';
import { SunmiPrinterService } from './built_in/SunmiPrinterService';
import { SerialCommunicationService } from './SerialCommunicationService';

const CATALOGUE_KEY = 'imprimante:';

/** The printer inside the terminal, as a record like that of any other printer. */
export const ImprimanteIntegreeService = {
  /** Makes the record unless it is there; null without a stored device code or for another model. */
  async ensureImprimanteIntegree(model: ModeleIntegre): Promise<string | null> {
    const code = await ImprimanteIntegreeService._codeAppareilPersiste();
    if (!code) {
      console.warn('[Imprimantes] Code appareil non enregistre, imprimante integree non creee');
      return null;
    }
    const record = buildImprimanteIntegree(model, code);
    if (!record) return null;
    const realm = RealmService.getRealm();
    if (!realm.find('Imprimante', record.id)) realm.write(() => realm.create('Imprimante', record));
    return record.id;
  },

  /**
   * Merges older records of the same printer, if it is really there; answers how many are gone. Never throws. A
   * register that was paired anew has another code, which its printers get first.
   */
  async dedoublonner(): Promise<number> {
    try {
      const code = await ImprimanteIntegreeService._codeAppareilPersiste();
      if (!code) {
        console.warn('[Imprimantes] Code appareil non enregistre, fusion des doublons ignoree');
        return 0;
      }
      const realm = RealmService.getRealm();
      const idsConnusDuCatalogue = await idsOfCatalogue();
      reprendreImprimantes(realm, code, await formerDeviceCodes.all(), { idsConnusDuCatalogue });
      const present: string[] = [];
      for (const { model } of planDedoublonnage(realm.all('Imprimante'), code))
        if (await ImprimanteIntegreeService._materielCorrespond(model)) present.push(model);
        else
          console.warn(
            `[Imprimantes] Modele ${model} ecarte de la fusion : materiel non detecte sur cet appareil`,
          );
      if (present.length === 0) return 0;
      return applyDedoublonnage(realm, code, {
        modelesAutorises: present,
        idsConnusDuCatalogue,
      });
    } catch (error) {
      console.error('[Imprimantes] Fusion des doublons echouee:', error);
      return 0;
    }
  },

  /** A code that couldn't be stored will be another one after the next start: no record may carry it. */
  async _codeAppareilPersiste(): Promise<string | null> {
    const code = await BackupSyncService.getDeviceCode();
    const stored = await platform.keyValue.get('@quillora_device_code').catch(() => null);
    return code && stored === code ? code : null;
  },

  /** Whether this machine has the printer of that model. */
  async _materielCorrespond(model: ModeleIntegre): Promise<boolean> {
    if (model === 'SUNMI') return SunmiPrinterService.checkConnection();
    return (await SerialCommunicationService.getAvailablePorts()).includes('/dev/ttyS1');
  },
};

/** The printers that the back office knows, as long as the catalogue is its own. */
async function idsOfCatalogue(): Promise<string[]> {
  if (!ConfigAuthorityService.isCatalogLocked()) return [];
  return Object.keys(await getCatalogVersions())
    .filter((key) => key.startsWith(CATALOGUE_KEY))
    .map((key) => key.slice(CATALOGUE_KEY.length));
}
