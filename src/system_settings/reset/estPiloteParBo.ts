import { SorvakCloudService } from '../../cloud/SorvakCloudService';
import { getResetSectionMode } from './getResetSectionMode';

/** Whether only the back office deletes sales, as it stands now: a screen may have read it long ago. */
export async function estPiloteParBo(): Promise<boolean> {
  return getResetSectionMode(await SorvakCloudService.getBoSyncTier()) === 'bo';
}
