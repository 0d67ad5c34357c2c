import { platform } from '../../platform/platform';
import type { CatalogFingerprints } from '../client/catalogMaps';
import { UNDER_WAY } from '../client/forgetCatalogue';
import { readStored } from '../client/readStored';

/** What the last sync was sending, if it broke off: nobody knows what arrived. */
export async function readUnderWay(): Promise<CatalogFingerprints | null> {
  const stored = await readStored(UNDER_WAY);
  return stored === null ? null : JSON.parse(stored);
}

export const noteUnderWay = (sent: CatalogFingerprints) =>
  platform.keyValue.set(UNDER_WAY, JSON.stringify(sent));

export const endUnderWay = () => platform.keyValue.remove(UNDER_WAY);
