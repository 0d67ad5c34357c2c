import { backOfficeAddress } from './client/backOfficeAddress';
import { buildDeviceIdentityPayload } from './client/buildDeviceIdentityPayload';
import { confirmBoMasterCatalogLock, fetchCatalogPushCreatesContext } from './client/catalogContext';
import {
  getCatalogPushFingerprints,
  getCatalogVersions,
  setCatalogPushFingerprints,
  setCatalogVersions,
} from './client/catalogMaps';
import { clearPairing } from './client/clearPairing';
import {
  applyCloudDeviceIdentityFromBody,
  backfillPairedBlMarker,
  getBlNom,
  getBoSyncTier,
  getPairedBl,
  isCatalogLockedByBo,
  isCodeCaisseCloudLocked,
  persistBlNomFromResponse,
  persistBoSyncTierFromResponse,
  persistCatalogLockedByBoFromResponse,
} from './client/deviceState';
import { getAuthHeaders, getBearerAuthOnly, getJwt, readClaims, setJwt } from './client/deviceToken';
import { pairWithCode, tryAutoRecoverPairing } from './pairing/pairWithCode';

export type { BoSyncTier } from './client/deviceState';

export type PairingSummary = {
  readonly paired: true;
  readonly deviceId?: unknown;
  readonly organizationId?: unknown;
  readonly businessLocationId?: unknown;
  readonly deviceCode?: unknown;
  readonly blName?: string;
};

/** The register's client of the cloud back office. It keeps nothing in memory. */
export const SorvakCloudService = {
  getApiBaseUrl: backOfficeAddress,

  getJwt,
  setJwt,
  getBearerAuthOnly,
  getAuthHeaders,

  /** A register is paired as long as it holds a device token. */
  async isPaired(): Promise<boolean> {
    return Boolean(await getJwt());
  },

  /** Some devices are paired to show the sales of a register, not to make any. */
  async getDeviceType(): Promise<'afficheur' | 'caisse'> {
    return (await readClaims()).device_type === 'afficheur' ? 'afficheur' : 'caisse';
  },

  async isCustomerDisplay(): Promise<boolean> {
    return (await SorvakCloudService.getDeviceType()) === 'afficheur';
  },

  buildDeviceIdentityPayload,

  /** Whose register this is, as far as its token can be read; null on one that isn't paired. */
  async getPairingSummary(): Promise<PairingSummary | null> {
    if (!(await getJwt())) return null;
    const claims = await readClaims();
    const blName = (await getBlNom()) ?? undefined;
    return {
      paired: true,
      deviceId: claims.device_id,
      organizationId: claims.organization_id,
      businessLocationId: claims.business_location_id,
      deviceCode: claims.device_code,
      blName,
    };
  },

  getBoSyncTier,
  persistBoSyncTierFromResponse,
  isCatalogLockedByBo,
  persistCatalogLockedByBoFromResponse,
  isCodeCaisseCloudLocked,
  applyCloudDeviceIdentityFromBody,

  getPairedBl,
  backfillPairedBlMarker,
  persistBlNomFromResponse,

  getCatalogVersions,
  setCatalogVersions,
  getCatalogPushFingerprints,
  setCatalogPushFingerprints,
  fetchCatalogPushCreatesContext,
  confirmBoMasterCatalogLock,

  pairWithCode,
  tryAutoRecoverPairing,
  clearPairing,
};
