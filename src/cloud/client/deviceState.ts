import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { platform } from '../../platform/platform';
import { cloudEvents } from './cloudEvents';
import { readClaims } from './deviceToken';
import { readStored, tryToStore } from './readStored';

const TIER = '@quillora_bo_sync_tier';
const CODE_CAISSE_LOCKED = '@quillora_code_caisse_cloud_locked';
const CATALOG_LOCKED = '@quillora_catalog_locked_by_bo';
const PAIRED_BL = '@quillora_paired_bl';
const BL_NOM = '@quillora_paired_bl_nom';
/** "1" from when the back office is to own the catalogue until it is decided which of the two catalogues counts. */
export const SEEDING_OPEN = '@quillora_seeding_open';

/** Which of the values here go with the pairing. The location stays: the next pairing may be to another one. */
export const PAIRING_STATE = [TIER, CODE_CAISSE_LOCKED, CATALOG_LOCKED, BL_NOM, SEEDING_OPEN];

/** What the register shares with the back office: nothing, its sales, or its catalogue too. */
export type BoSyncTier = 'none' | 'reporting' | 'full';

/** An answer of the back office, as it came. */
export type Body = Readonly<Record<string, unknown>> | null | undefined;

const isTier = (value: unknown): value is BoSyncTier =>
  value === 'none' || value === 'reporting' || value === 'full';

/** The tier that an answer names, if it names one. */
export const tierOf = (body: Body): BoSyncTier | undefined =>
  isTier(body?.bo_sync_tier) ? body.bo_sync_tier : undefined;

export async function getBoSyncTier(): Promise<BoSyncTier> {
  const tier = await readStored(TIER);
  return isTier(tier) ? tier : 'none';
}

/** Takes over the tier of an answer, none if it says none; true when the catalogue is the back office's only now. */
export async function learnTier(body: Body): Promise<boolean> {
  const tier = tierOf(body) ?? 'none';
  const before = await getBoSyncTier();
  if (tier === before) return false;
  // In one write: after a power cut nothing would tell that the two catalogues are still two.
  const open = tier === 'full' ? '1' : '0';
  await tryToStore(() => platform.keyValue.setMany({ [TIER]: tier, [SEEDING_OPEN]: open }));
  cloudEvents.emit('tierChanged');
  return tier === 'full';
}

export async function persistBoSyncTierFromResponse(body: Body): Promise<void> {
  if (await learnTier(body)) cloudEvents.emit('becameFull', { virgin: body?.virgin === true });
}

/** As the back office last said; `ConfigAuthorityService` holds what counts while the register runs. */
export async function isCatalogLockedByBo(): Promise<boolean> {
  return (await readStored(CATALOG_LOCKED)) === '1';
}

export async function persistCatalogLockedByBoFromResponse(body: Body): Promise<void> {
  const isStored = await storeFlag(CATALOG_LOCKED, body?.catalog_locked_by_bo);
  if (isStored) ConfigAuthorityService.setCatalogLocked(body?.catalog_locked_by_bo);
}

/** The back office may have given the register its code, which then can't be changed here. */
export async function isCodeCaisseCloudLocked(): Promise<boolean> {
  return (await readStored(CODE_CAISSE_LOCKED)) === '1';
}

/** Takes over the register's code and whether it may be changed here. */
export async function applyCloudDeviceIdentityFromBody(body: Body): Promise<void> {
  await storeFlag(CODE_CAISSE_LOCKED, body?.code_caisse_locked);
  const code = String(body?.code_caisse ?? '').trim();
  if (code) ConfigurationManagerService.updateConfiguration('code_caisse', code);
}

/** True when the answer held a flag, and it is stored. */
async function storeFlag(key: string, flag: unknown): Promise<boolean> {
  if (flag === true) return tryToStore(() => platform.keyValue.set(key, '1'));
  return flag === false && tryToStore(() => platform.keyValue.remove(key));
}

/** The business location whose data this register holds. */
export async function getPairedBl(): Promise<string | null> {
  return (await readStored(PAIRED_BL)) || null;
}

export async function setPairedBl(id: string): Promise<void> {
  await tryToStore(() => platform.keyValue.set(PAIRED_BL, id));
}

/** The note of the location follows the token: earlier pairings made none, and the power may fail between the two. */
export async function backfillPairedBlMarker(): Promise<void> {
  const { business_location_id: id } = await readClaims();
  if (id && String(id) !== (await getPairedBl())) await setPairedBl(String(id));
}

export async function getBlNom(): Promise<string | null> {
  return (await readStored(BL_NOM)) || null;
}

export async function persistBlNomFromResponse(body: Body): Promise<void> {
  const name = body?.business_location_nom;
  if (typeof name === 'string' && name.trim())
    await tryToStore(() => platform.keyValue.set(BL_NOM, name.trim()));
}
