import { platform } from '../platform/platform';

const DEVICE_TOKEN = '@sorvak_cloud_jwt';

/** What the register shares with the back office: nothing, its sales, or its catalogue too. */
export type BoSyncTier = 'none' | 'reporting' | 'full';

/** The register's client of the cloud back office. */
export const SorvakCloudService = {
  /** A register is paired as long as it holds a device token. */
  async isPaired(): Promise<boolean> {
    try {
      return Boolean(await platform.keyValue.get(DEVICE_TOKEN));
    } catch {
      return false;
    }
  },

  async getBoSyncTier(): Promise<BoSyncTier> {
    try {
      const tier = await platform.keyValue.get('@quillora_bo_sync_tier');
      return tier === 'full' || tier === 'reporting' ? tier : 'none';
    } catch {
      return 'none';
    }
  },
};
