import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import {
  createDeviseFromCode,
  createFirstDevises,
  deviseDuPays,
} from '../../data/money/createDeviseFromCode';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { filingOf, type SETTINGS } from '../../data/settings/SETTINGS';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { packFiscal } from '../../data/taxes/packFiscal';
import { writeSetting } from '../../data/writeSetting';
import type { ConfigurationFile } from './ConfigurationFile';

/**
 * Writes the country with its currency and the name of its VAT. A new configuration keeps those that were chosen
 * before. Runs inside the caller's write transaction.
 */
export function writePaysDuFichier(
  realm: ObjectStore,
  pays: string,
  { tva }: ConfigurationFile,
  isNew: boolean,
): void {
  const write = (cle: keyof typeof SETTINGS, valeur: string, isKept = isNew) => {
    if (!isKept || !ConfigurationManagerService.getConfiguration(cle))
      writeSetting(realm, cle, valeur, filingOf(cle));
  };
  write('pays', pays);
  write('devise_defaut', deviseDuPays(pays));
  write('tva_entreprise', tva?.libelleTaux1 || packFiscal(pays).libelleTva, isNew || !tva);

  const devise = getDeviseActive().code;
  if (!realm.all('Devise').exists()) createFirstDevises(realm, devise);
  if (!realm.all('Devise').where({ code: devise }).exists()) createDeviseFromCode(realm, devise, 1, 0);
}
