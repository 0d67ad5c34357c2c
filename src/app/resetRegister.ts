import { whenCartIsFree } from '../cart/operation/whenCartIsFree';
import { hasUnstoredMoney, whyCartStays } from '../cart/paiements/hasUnstoredMoney';
import { replaceBase } from '../cloud/replaceBase';
import { DataService } from '../data/DataService';
import { initializeTipModes } from '../data/payment_modes/seedModes';
import { RealmService } from '../data/RealmService';
import { TextError } from '../i18n/TextError';
import { UserInitializationService } from '../operators/UserInitializationService';
import { estPiloteParBo } from '../system_settings/reset/estPiloteParBo';
import { leaveWork } from './leaveWork';

/**
 * Deletes everything that the register has stored, then what was at hand: lines of deleted articles must not stay.
 * False when the back office has taken that over meanwhile.
 */
export async function resetRegister(): Promise<boolean> {
  const isDone = await whenCartIsFree(async () => {
    if (hasUnstoredMoney()) throw new TextError(whyCartStays());
    return replaceBase(async () => {
      if (await estPiloteParBo()) return false;
      await DataService.resetAllData();
      initializeTipModes(RealmService);
      // Without them nobody counts as a manager, and a catalogue brings no operator.
      await UserInitializationService.initializeGroupsAndPermissionsOnly();
      return true;
    });
  });
  if (isDone) await leaveWork();
  return isDone;
}
