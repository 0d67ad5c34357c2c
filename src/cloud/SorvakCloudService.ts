import { platform } from '../platform/platform';
import { decodeJwtPayload } from './decodeJwtPayload';

const DEVICE_TOKEN = '@sorvak_cloud_jwt';
const PAIRED_BL = '@quillora_paired_bl';

/** What the register shares with the back office: nothing, its sales, or its catalogue too. */
export type BoSyncTier = 'none' | 'reporting' | 'full';

/** The register's client of the cloud back office. */
export const SorvakCloudService = {
  /** A register is paired as long as it holds a device token. */
  async isPaired(): Promise<boolean> {
    return Boolean(await read(DEVICE_TOKEN));
  },

  /** Where the back office listens; paths follow it, and begin with "/api/". */
  getApiBaseUrl(): string {
    const address = platform.settings.backOfficeAddress;
    if (!address) throw new Error("L'adresse du back-office n'est pas réglée.");
    return address;
  },

  /** What every request to the back office carries; fails on a register that isn't paired. */
  async getAuthHeaders(): Promise<{ Authorization: string; 'Content-Type': string }> {
    const token = await read(DEVICE_TOKEN);
    if (!token) throw new Error("Non pairé : associez d'abord la caisse dans Sorvak Cloud.");
    return { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' };
  },

  /** The back office's version of each row that it knows, by "type:id"; empty when that can't be read. */
  async getCatalogVersions(): Promise<Readonly<Record<string, number | string>>> {
    try {
      return JSON.parse((await read('@sorvak_catalog_server_versions')) ?? '{}') ?? {};
    } catch {
      return {};
    }
  },

  /** Some devices are paired to show the sales of a register, not to make any. */
  async isCustomerDisplay(): Promise<boolean> {
    return claimsOf(await read(DEVICE_TOKEN)).device_type === 'afficheur';
  },

  async getBoSyncTier(): Promise<BoSyncTier> {
    const tier = await read('@quillora_bo_sync_tier');
    return tier === 'full' || tier === 'reporting' ? tier : 'none';
  },

  /** As the back office last said; `ConfigAuthorityService` holds what counts while the register runs. */
  async isCatalogLockedByBo(): Promise<boolean> {
    return (await read('@quillora_catalog_locked_by_bo')) === '1';
  },

  /** The back office may have given the register its code, which then can't be changed here. */
  async isCodeCaisseCloudLocked(): Promise<boolean> {
    return (await read('@quillora_code_caisse_cloud_locked')) === '1';
  },

  /** Earlier pairings didn't note their business location, which the token knows. */
  async backfillPairedBlMarker(): Promise<void> {
    try {
      const stored = await platform.keyValue.getMany([PAIRED_BL, DEVICE_TOKEN]);
      if (stored[PAIRED_BL]) return;
      const { business_location_id: id } = claimsOf(stored[DEVICE_TOKEN]);
      if (id) await platform.keyValue.set(PAIRED_BL, String(id));
    } catch {
      // The next start tries again.
    }
  },
};

async function read(key: string): Promise<string | null> {
  try {
    return await platform.keyValue.get(key);
  } catch {
    return null;
  }
}

function claimsOf(token: string | null | undefined): Readonly<Record<string, unknown>> {
  return (token && decodeJwtPayload(token)) || {};
}
