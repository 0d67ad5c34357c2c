/*
 * Answers what registers ask and tell about a house's catalogue. `push` hands its operations one
 * by one to `take`, which judges each by itself, so one batch may mix conflicts, skipped rows and
 * successes. `pull` reads the same rows back. Once `confirm-bo-master` has locked the catalogue,
 * `push` refuses whatever isn't an edit.
 */
import { CATALOG_ENTITIES } from '../../src/cloud/sync/REALM_EXPORT_KEYS';
import type { Exchange, Routes } from './Exchange';
import type { House, Row } from './House';

type Operation = {
  readonly entityType: string;
  readonly id: string;
  readonly payload?: Record<string, unknown>;
  readonly deleted?: true;
  readonly expected_version?: number;
  readonly expected_updated_at?: string;
};

/**
 * A counted version goes out as `version`, a date as `updated_at`; `take` expects them back under
 * the matching `expected_` names.
 */
const versionOf = ({ version }: Row) => (typeof version === 'number' ? { version } : { updated_at: version });

function stateOf(house: House) {
  return {
    virgin: house.virgin,
    push_creates_from_device_allowed: house.takesCreations,
    catalog_locked_by_bo: house.locked,
    bo_sync_tier: house.tier,
  };
}

/** As careless as the real one may be: what comes without a version replaces the row that is there. */
function take(house: House, operation: Operation, wasVirgin: boolean, isEdit: boolean) {
  const { entityType, id, payload, deleted, expected_version, expected_updated_at } = operation;
  const key = `${entityType}:${id}`;
  const known = house.rows.get(key);
  const expected = expected_version ?? expected_updated_at;
  // With the row at version 3, an operation that expects 2 is a conflict and changes nothing. A
  // row that isn't known can't conflict.
  if (expected !== undefined && known && known.version !== expected)
    return { entityType, id, conflict: true, server_updated_at: new Date(known.changedAt).toISOString() };
  // A deleted row has no payload, so bringing it back counts as a creation.
  if (!deleted && !known?.payload && !wasVirgin && !house.takesCreations && !isEdit)
    return { entityType, id, skipped: true, reason: 'bo_catalog_not_virgin' };
  if (deleted) {
    house.write(key);
    return { entityType, id, ok: true, deleted: true };
  }
  // An edit is laid over what is there: `{ price: 6 }` on `{ name: 'Thé', price: 5 }` keeps the
  // name, while a plain push drops it. `id` comes last, so no payload can replace it.
  const row = house.write(key, { ...(isEdit && known?.payload), ...payload, id });
  return { entityType, id, ok: true, data: { id, payload: row.payload, ...versionOf(row) } };
}

function push({ device: { house }, body, isHalf }: Exchange) {
  const isEdit = body.edit_mode === true;
  if (house.locked && !isEdit) return { status: 403, body: { error: 'Programmation verrouillée' } };
  // Asked once, before the first write. Otherwise the first new row would end the virginity, and
  // the rest of its own batch would be skipped.
  const wasVirgin = house.virgin;
  const operations = body.operations as readonly Operation[];
  // `slice` cuts fractions off: of three operations, one is taken.
  const taken = isHalf ? operations.slice(0, operations.length / 2) : operations;
  const results = taken.map((operation) => take(house, operation, wasVirgin, isEdit));
  return { body: { results, catalog_locked_by_bo: house.locked } };
}

/** Of each type what is newer than its date, and all of it without one. What it has none of is an empty list, or nothing. */
function pull({ device: { house }, query }: Exchange) {
  const since: Record<string, string> = JSON.parse(query.get('since_map') ?? '{}');
  const data: Record<string, object[]> = Object.fromEntries(CATALOG_ENTITIES.map((type) => [type, []]));
  for (const [key, row] of house.rows) {
    // Splits at the first colon, so an id may contain more of them.
    const [, type, id] = /^(\w+):(.*)$/s.exec(key)!;
    const date = since[type!];
    // With a date, newer deletions are always told; without one, only if the house tells them all.
    const isNews = date ? row.changedAt > Date.parse(date) : row.payload || house.tellsAllDeletions;
    if (!isNews) continue;
    const content = row.payload ? { payload: row.payload } : { deleted: true };
    data[type!]!.push({ id, ...content, ...versionOf(row) });
  }
  if (house.leavesOutEmptyLists) for (const type in data) if (data[type]!.length === 0) delete data[type];
  return { body: { data, serverTime: new Date().toISOString(), business_location_nom: house.name } };
}

export const catalogueRoutes: Routes = {
  'GET catalog/push-creates-context': ({ device }) => ({ body: stateOf(device.house) }),
  'POST catalog/confirm-bo-master': ({ device: { house } }) => {
    // An empty catalogue stays unlocked.
    house.locked = !house.virgin;
    return { body: { catalog_locked_by_bo: house.locked } };
  },
  'POST catalog/push': push,
  'GET catalog/pull': pull,
  'POST catalog/edit-session/end': () => ({ body: {} }),
};
