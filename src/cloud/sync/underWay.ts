import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';
import type { CatalogFingerprints } from '../client/catalogMaps';
import { UNDER_WAY } from '../client/forgetCatalogue';

/** What the last sync was sending, if it broke off: nobody knows what arrived. */
export async function readUnderWay(): Promise<CatalogFingerprints | null> {
  return storedJson<CatalogFingerprints | null>(UNDER_WAY, null);
}

export const noteUnderWay = (sent: CatalogFingerprints) =>
  platform.keyValue.set(UNDER_WAY, JSON.stringify(sent));

export const endUnderWay = () => platform.keyValue.remove(UNDER_WAY);
