import { platform } from '../platform/platform';

const DEVICE_TOKEN = '@sorvak_cloud_jwt';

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
};
