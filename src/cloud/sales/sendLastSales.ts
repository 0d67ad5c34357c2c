import { messageOf } from '../../platform/messageOf';
import { getJwt } from '../client/deviceToken';
import { SorvakSaleSyncService } from './SorvakSaleSyncService';

const LONGEST_SILENCE = 12_000;

/**
 * Before a pairing ends: another house would erase what this one doesn't have. Waits as long as some arrive; never fails.
 */
export async function sendLastSales(): Promise<void> {
  if (!(await getJwt())) return;
  await new Promise<void>((resolve) => {
    let silence = setTimeout(resolve, LONGEST_SILENCE);
    const onProgress = () => {
      clearTimeout(silence);
      silence = setTimeout(resolve, LONGEST_SILENCE);
    };
    SorvakSaleSyncService.pushUnsentTicketsAfterManualSync({ onProgress })
      .catch((error) => console.warn('[SorvakCloudService] dernières ventes:', messageOf(error)))
      .finally(() => {
        clearTimeout(silence);
        resolve();
      });
  });
}
