import type { CatalogFingerprints, CatalogMaps, CatalogVersions } from '../client/catalogMaps';
import { entityOf, type LocalCatalogue } from './localCatalogue';
import type { PulledRow } from './pullData';
import { heldDateKey, type sinceMapOf } from './sinceMap';

type Pull = {
  readonly before: CatalogMaps;
  /** Whether the row counts as unchanged although neither side has heard of the other's. */
  readonly isSettled: (key: string) => boolean;
  readonly since: ReturnType<typeof sinceMapOf>;
  readonly rows: readonly PulledRow[];
  /** Whether the back office doesn't have the row any more, of which it says so by leaving it out. */
  readonly isUnlisted: (key: string) => boolean;
  /** The rows that couldn't be stored here, or removed: they are asked for again. */
  readonly leftOut: ReadonlySet<string>;
  /** For a row that says nothing new, and wasn't stored: the fingerprint of what the back office has. */
  readonly oldContent: (row: PulledRow) => string | undefined;
  /** The register's catalogue before and after the rows were stored. */
  readonly local: LocalCatalogue;
  readonly after: LocalCatalogue;
};

/** What is known of both sides once a pull is stored: the versions there, and what each row is like that both have. */
export function mapsAfterPull({
  before,
  isSettled,
  since,
  rows,
  isUnlisted,
  leftOut,
  oldContent,
  local,
  after,
}: Pull): CatalogMaps {
  const versions: CatalogVersions = {};
  for (const [key, version] of Object.entries(before.versions)) {
    const isGone = !after.has(key) && (local.has(key) || isUnlisted(key));
    if (entityOf(key) && !isGone) versions[key] = version;
  }
  const there = new Map<string, string | undefined>();
  for (const row of rows) {
    const { key, payload, version } = row;
    if (!payload) delete versions[key];
    else if (version !== undefined) versions[key] = version;
    there.set(key, (payload && !leftOut.has(key) && oldContent(row)) || after.get(key)?.fingerprint);
  }
  for (const key of leftOut) {
    versions[heldDateKey(entityOf(key))] = since[entityOf(key)] ?? '';
    // A push of the row that stands here instead must meet a conflict.
    if (after.has(key)) versions[key] = -1;
    else delete versions[key];
  }
  const fingerprints: CatalogFingerprints = {};
  for (const [key, { fingerprint }] of after) {
    const old = before.fingerprints[key];
    // What the import itself has put right isn't an edit.
    const isUntouched = old !== undefined && old === local.get(key)?.fingerprint;
    const known = there.get(key) ?? (isSettled(key) || isUntouched ? fingerprint : old);
    if (known) fingerprints[key] = known;
  }
  return { versions, fingerprints };
}
