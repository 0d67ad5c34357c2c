import { askBackOffice, LONGEST_ANSWER } from './askBackOffice';
import {
  type BoSyncTier,
  persistBoSyncTierFromResponse,
  persistCatalogLockedByBoFromResponse,
  tierOf,
} from './deviceState';
import { getBearerAuthOnly } from './deviceToken';

export type CatalogContext = {
  /** The back office has no catalogue for this location yet. */
  readonly virgin: boolean;
  readonly push_creates_from_device_allowed: boolean;
  readonly catalog_locked_by_bo: boolean;
  readonly bo_sync_tier?: BoSyncTier;
};

/** What the back office says of its catalogue; null when it refuses to say. */
export async function askCatalogContext(): Promise<CatalogContext | null> {
  const headers = await getBearerAuthOnly();
  const path = '/api/quillora-device/catalog/push-creates-context';
  const { ok, body } = await askBackOffice(path, { headers, within: LONGEST_ANSWER });
  if (!ok) return null;
  await persistBoSyncTierFromResponse(body);
  await persistCatalogLockedByBoFromResponse(body);
  const virgin = body.virgin === true;
  const locked = body.catalog_locked_by_bo === true;
  const tier = tierOf(body);
  return {
    virgin,
    push_creates_from_device_allowed: !locked && (virgin || body.push_creates_from_device_allowed === true),
    catalog_locked_by_bo: locked,
    ...(tier && { bo_sync_tier: tier }),
  };
}

/** A refusal reads as a catalogue that is there and isn't locked. */
export async function fetchCatalogPushCreatesContext(): Promise<CatalogContext> {
  const unknown = { virgin: false, push_creates_from_device_allowed: false, catalog_locked_by_bo: false };
  return (await askCatalogContext()) ?? unknown;
}

/** Asks the back office to own the catalogue from now on. */
export async function confirmBoMasterCatalogLock(): Promise<{ catalog_locked_by_bo: boolean }> {
  const headers = await getBearerAuthOnly();
  const path = '/api/quillora-device/catalog/confirm-bo-master';
  const { ok, body } = await askBackOffice(path, { method: 'POST', headers, within: LONGEST_ANSWER });
  if (!ok) return { catalog_locked_by_bo: false };
  await persistCatalogLockedByBoFromResponse(body);
  return { catalog_locked_by_bo: body.catalog_locked_by_bo === true };
}
