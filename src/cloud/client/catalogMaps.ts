import { createQueue } from '../../platform/createQueue';
import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';

const VERSIONS_KEY = '@sorvak_catalog_server_versions';
const FINGERPRINTS_KEY = '@sorvak_catalog_push_fingerprints';

/** Which of the values here go with the pairing. */
export const CATALOG_MAPS = [VERSIONS_KEY, FINGERPRINTS_KEY];

/** The back office's version of each row that it knows, by "type:id": a number, or when the row was changed there. */
export type CatalogVersions = Record<string, number | string>;
/** What each row was like when both sides last had the same, by "type:id". */
export type CatalogFingerprints = Record<string, string>;

export type CatalogMaps = { versions: CatalogVersions; fingerprints: CatalogFingerprints };

const inTurn = createQueue();

/** Both are empty when they can't be read. */
export const getCatalogVersions = () => readMap<CatalogVersions>(VERSIONS_KEY);
export const getCatalogPushFingerprints = () => readMap<CatalogFingerprints>(FINGERPRINTS_KEY);

/**
 * Changes both maps in one write, from what they are by then: changes wait for each other, so that none is lost to
 * another one that had read the maps before.
 */
export function changeCatalogMaps(change: (maps: CatalogMaps) => void): Promise<void> {
  return inTurn(async () => {
    const maps = { versions: await getCatalogVersions(), fingerprints: await getCatalogPushFingerprints() };
    change(maps);
    await platform.keyValue.setMany({
      [VERSIONS_KEY]: JSON.stringify(maps.versions),
      [FINGERPRINTS_KEY]: JSON.stringify(maps.fingerprints),
    });
  });
}

export function setCatalogVersions(versions: CatalogVersions): Promise<void> {
  return changeCatalogMaps((maps) => Object.assign(maps, { versions }));
}

export function setCatalogPushFingerprints(fingerprints: CatalogFingerprints): Promise<void> {
  return changeCatalogMaps((maps) => Object.assign(maps, { fingerprints }));
}

async function readMap<M extends object>(key: string): Promise<M> {
  try {
    return await storedJson(key, {} as M);
  } catch {
    return {} as M;
  }
}
