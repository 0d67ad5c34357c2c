import type { CatalogFingerprints, CatalogVersions } from '../client/catalogMaps';
import { entityOf, type LocalCatalogue, type LocalRow } from './localCatalogue';
import { type CatalogEntity, isCatalogEntity } from './REALM_EXPORT_KEYS';

/** One row on its way to the back office. */
export type CatalogPushOperation = {
  readonly entityType: CatalogEntity;
  readonly id: string;
  readonly payload?: object;
  readonly deleted?: true;
  readonly expected_version?: number;
  readonly expected_updated_at?: string;
};

/** Floor plans are drawn in the back office alone. */
const PULL_ONLY = ['salle', 'plan_element'];

export const isSent = (entity: string) => isCatalogEntity(entity) && !PULL_ONLY.includes(entity);

/**
 * What has changed here since both sides had the same: rows first, then those that are gone. A row that the back office
 * has is sent with the version that was changed here, so that a newer one there isn't lost.
 */
export function buildPushOperations({
  local,
  versions,
  fingerprints,
  isWhole = false,
}: {
  readonly local: LocalCatalogue;
  readonly versions: CatalogVersions;
  readonly fingerprints: CatalogFingerprints;
  /** Unchanged rows, too. */
  readonly isWhole?: boolean;
}): CatalogPushOperation[] {
  const expected = (key: string) => {
    const version = versions[key];
    if (typeof version === 'number') return { expected_version: version };
    return version ? { expected_updated_at: version } : {};
  };
  // Earlier versions kept an article that was deleted there, and had been sold here, as one that is switched off.
  const wasDeletedThere = (key: string, { entity, payload }: LocalRow) =>
    entity === 'article' && payload.actif === false && key in fingerprints && !(key in versions);
  const changed = [...local]
    .filter(([key, row]) => isSent(row.entity) && (isWhole || row.fingerprint !== fingerprints[key]))
    .filter(([key, row]) => isWhole || !wasDeletedThere(key, row))
    .map(([key, { entity, id, payload }]) => ({ entityType: entity, id, payload, ...expected(key) }));
  const gone = Object.keys(versions)
    .filter((key) => isSent(entityOf(key)) && key.length > entityOf(key).length + 1 && !local.has(key))
    .map((key) => ({
      entityType: entityOf(key),
      id: key.slice(entityOf(key).length + 1),
      deleted: true as const,
      ...expected(key),
    }));
  return [...changed, ...gone];
}
