import type { CatalogFingerprints, CatalogMaps, CatalogVersions } from '../client/catalogMaps';
import { entityOf, type LocalCatalogue } from './localCatalogue';
import type { PullPlan } from './planPull';
import { heldDateKey, type sinceMapOf } from './sinceMap';

type Stored = {
  readonly plan: PullPlan;
  readonly since: ReturnType<typeof sinceMapOf>;
  /** The rows that couldn't be stored here, or removed: they are asked for again. */
  readonly leftOut: ReadonlySet<string>;
  /** The register's catalogue before and after the rows were stored. */
  readonly local: LocalCatalogue;
  readonly after: LocalCatalogue;
};

/** What is known of both sides once a pull is stored: the versions there, and what each row is like that both have. */
export function mapsAfterPull({ plan, since, leftOut, local, after }: Stored): CatalogMaps {
  const { before } = plan;
  const versions: CatalogVersions = {};
  for (const [key, version] of Object.entries(before.versions)) {
    const isGone = !after.has(key) && (local.has(key) || plan.dropped.has(key));
    if (entityOf(key) && !isGone) versions[key] = version;
  }
  const there = new Map<string, string | undefined>();
  for (const { key, payload, version } of plan.rows) {
    if (!payload) delete versions[key];
    else if (version !== undefined) versions[key] = version;
    there.set(key, (!leftOut.has(key) && plan.old.get(key)) || after.get(key)?.fingerprint);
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
    const isSettled = plan.isSettled && !plan.open.has(key);
    const isUntouched = old !== undefined && old === local.get(key)?.fingerprint;
    const known = there.get(key) ?? (isSettled || isUntouched ? fingerprint : old);
    if (known) fingerprints[key] = known;
  }
  return { versions, fingerprints };
}
