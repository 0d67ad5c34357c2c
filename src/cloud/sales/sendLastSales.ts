import { messageOf } from '../../platform/messageOf';
import { getJwt } from '../client/deviceToken';
import { SorvakSaleSyncService } from './SorvakSaleSyncService';

const LONGEST_SILENCE = 12_000;

/**
 * Before a pairing ends: another house would erase what this one doesn't have. Waits as long as some arrive. Answers
 * whether all have; never fails.
 */
export async function sendLastSales(): Promise<boolean> {
  if (!(await getJwt())) return true;
  return new Promise((resolve) => {
    const giveUp = () => resolve(false);
    let silence = setTimeout(giveUp, LONGEST_SILENCE);
    const onProgress = () => {
      clearTimeout(silence);
      silence = setTimeout(giveUp, LONGEST_SILENCE);
    };
    SorvakSaleSyncService.pushUnsentTicketsAfterManualSync({ onProgress })
      .then(({ failed }) => resolve(failed === 0))
      .catch((error) => {
        console.warn('[SorvakCloudService] dernières ventes:', messageOf(error));
        giveUp();
      })
      .finally(() => clearTimeout(silence));
  });
}
