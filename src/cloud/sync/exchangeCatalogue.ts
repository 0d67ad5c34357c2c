import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { TextError } from '../../i18n/TextError';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { serializeForExport } from '../../records/serializeForExport';
import { askBackOffice, refusal } from '../client/askBackOffice';
import { askCatalogContext, confirmBoMasterCatalogLock } from '../client/catalogContext';
import {
  type CatalogFingerprints,
  type CatalogMaps,
  type CatalogVersions,
  changeCatalogMaps,
  getCatalogPushFingerprints,
  getCatalogVersions,
} from '../client/catalogMaps';
import {
  type BoSyncTier,
  getBoSyncTier,
  persistBlNomFromResponse,
  persistCatalogLockedByBoFromResponse,
} from '../client/deviceState';
import { getAuthHeaders, readClaims } from '../client/deviceToken';
import { UNDER_WAY } from '../client/forgetCatalogue';
import { readStored } from '../client/readStored';
import { seedingRecord } from '../seeding/seedingRecord';
import { buildPushOperations, isSent } from './buildPushOperations';
import { catalogPayloadFingerprint } from './catalogPayloadFingerprint';
import { entityOf, readLocalCatalogue, rowKey } from './localCatalogue';
import { type PulledRow, readPulled } from './pullData';
import { CATALOG_ENTITIES, CATALOG_TYPES, type CatalogEntity } from './REALM_EXPORT_KEYS';
import type { ReportProgress } from './SyncProgressReport';
import { heldDateKey, sinceMapOf } from './sinceMap';
import { type Storing, storePulled } from './storePulled';

export type SyncOptions = {
  /** Sends unchanged rows, too. */
  readonly forceFullPush?: boolean;
  /** Fetches the whole catalogue, as if for the first time. */
  readonly forceFullCatalogPull?: boolean;
};

export type CatalogueExchange = {
  readonly push: Readonly<Record<string, unknown>>;
  readonly pull: {
    readonly serverTime: unknown;
    /** How many rows came of each type, the deleted ones included. */
    readonly counts: Readonly<Record<CatalogEntity, number>>;
    /** Whether the register's catalogue is another one now: some types always come whole. */
    readonly hasChanged: boolean;
  };
};

type PushResult = {
  readonly entityType?: unknown;
  readonly id?: unknown;
  readonly ok?: unknown;
  readonly conflict?: unknown;
  readonly error?: unknown;
  readonly skipped?: unknown;
};

const NOTHING_SENT = { results: [] };

/** At the tier "full" the back office becomes master of a catalogue that it has. */
export const shouldConfirmBoMasterLock = (state: {
  readonly boTier: BoSyncTier;
  readonly virgin?: boolean;
  readonly catalogLockedByBo?: boolean;
}) => state.boTier === 'full' && state.virgin !== true && state.catalogLockedByBo !== true;

/**
 * Brings this register's catalogue and the back office's together, whatever the last try broke off at. Runs in its
 * turn of the catalogue's queue.
 */
export async function exchangeCatalogue(
  { forceFullPush = false, forceFullCatalogPull = false }: SyncOptions,
  report: ReportProgress,
): Promise<CatalogueExchange> {
  report('auth', 0.04);
  await getAuthHeaders();
  const tier = await getBoSyncTier();
  const context = await askCatalogContext();
  const side: Side = {
    tier,
    virgin: context?.virgin ?? false,
    isLocked: context?.catalog_locked_by_bo ?? ConfigAuthorityService.isCatalogLocked(),
  };
  report('export', 0.1);

  const seeding = await seedingRecord.read();
  if (seeding?.mode === 'adopt_bo' && !side.virgin) {
    // Until the other catalogue is here no edit may go there, either.
    if (!context) throw new TextError('services.sorvakCloud.noContext');
    await changeCatalogMaps((maps) => Object.assign(maps, { versions: {} }));
    const pull = await pullCatalogue(side, { isWhole: true, unlisted: 'go' }, report);
    await finish(true);
    return { push: NOTHING_SENT, pull };
  }

  const broken = await readUnderWay();
  if (!seeding && context && !broken && shouldConfirmBoMasterLock(masterState(side)))
    await askForMaster(side);
  if (side.virgin) await changeCatalogMaps((maps) => Object.assign(maps, { versions: {}, fingerprints: {} }));
  const before =
    broken && !side.virgin && !side.isLocked ? await pullCatalogue(side, { unlisted: 'stay' }, report) : null;

  // Without a single version this register doesn't know the house yet: it only listens.
  const isKnown = Object.keys(await getCatalogVersions()).length > 0;
  const sends = takesChanges(side) && (side.virgin || isKnown);
  const { answer: push, refused } = sends
    ? await pushChanges(forceFullPush || side.virgin, report)
    : { answer: NOTHING_SENT, refused: new Set<string>() };
  const pull = await pullCatalogue(
    side,
    { isWhole: forceFullCatalogPull, unlisted: context && !side.virgin ? 'mirrored go' : 'stay', refused },
    report,
  );
  // What the back office hasn't taken waits for the next sync, and so does the end of the seeding.
  if (!seeding || refused.size === 0) await finish(seeding !== null);
  return { push, pull: { ...pull, hasChanged: pull.hasChanged || (before?.hasChanged ?? false) } };
}

/** How the back office stands to this register's catalogue. */
type Side = { readonly tier: BoSyncTier; readonly virgin: boolean; isLocked: boolean };

/** Whether it takes what is changed here. */
const takesChanges = ({ tier, isLocked }: Side) => tier !== 'none' && !isLocked;

const masterState = ({ tier, virgin, isLocked }: Side) => ({
  boTier: tier,
  virgin,
  catalogLockedByBo: isLocked,
});

/** Once the back office is master nothing can be sent any more: it is only asked when nothing waits here. */
async function askForMaster(side: Side): Promise<void> {
  const versions = await getCatalogVersions();
  if (Object.keys(versions).length > 0) {
    const [local, fingerprints] = [await readLocalCatalogue(), await getCatalogPushFingerprints()];
    if (buildPushOperations({ local, versions, fingerprints }).length > 0) return;
  }
  try {
    side.isLocked = (await confirmBoMasterCatalogLock()).catalog_locked_by_bo;
  } catch (error) {
    console.warn('[ProgrammationSync] confirmBoMasterCatalogLock:', messageOf(error));
  }
}

async function finish(isSeeding: boolean): Promise<void> {
  await platform.keyValue.remove(UNDER_WAY);
  if (!isSeeding) return;
  try {
    await confirmBoMasterCatalogLock();
    await seedingRecord.remove();
  } catch (error) {
    // The next sync asks again.
    console.warn('[ProgrammationSync] confirmBoMasterCatalogLock:', messageOf(error));
  }
}

/** What the last sync was sending, if it broke off: nobody knows what arrived. */
async function readUnderWay(): Promise<CatalogFingerprints | null> {
  const stored = await readStored(UNDER_WAY);
  return stored === null ? null : JSON.parse(stored);
}

const noteUnderWay = (sent: CatalogFingerprints) => platform.keyValue.set(UNDER_WAY, JSON.stringify(sent));

/** Sends what was changed here; answers with the rows that the back office wouldn't take. */
async function pushChanges(isWhole: boolean, report: ReportProgress) {
  const local = await readLocalCatalogue();
  const [versions, fingerprints] = [await getCatalogVersions(), await getCatalogPushFingerprints()];
  const operations = buildPushOperations({ local, versions, fingerprints, isWhole });
  report('export', 0.2);
  if (operations.length === 0) return { answer: NOTHING_SENT, refused: new Set<string>() };

  report('push', 0.32);
  const sent: CatalogFingerprints = {};
  for (const { entityType, id, payload } of operations) {
    const key = rowKey(entityType, id);
    if (payload) sent[key] = local.get(key)!.fingerprint;
  }
  await noteUnderWay(sent);
  const request = { method: 'POST', headers: await getAuthHeaders(), body: { operations } };
  const answer = await askBackOffice('/api/quillora-device/catalog/push', request);
  if (!answer.ok) throw refusal(answer, 'Push catalogue');
  await persistCatalogLockedByBoFromResponse(answer.body);

  const results: readonly PushResult[] = Array.isArray(answer.body.results) ? answer.body.results : [];
  const keysOf = (some: readonly PushResult[]) => some.map(({ entityType, id }) => `${entityType}:${id}`);
  const taken = keysOf(results.filter(({ ok }) => ok === true));
  await changeCatalogMaps((maps) => {
    for (const key of taken) {
      if (sent[key]) maps.fingerprints[key] = sent[key];
      else delete maps.versions[key];
    }
  });
  throwIfPushHasFailures(results);
  return { answer: answer.body, refused: new Set(keysOf(results.filter(({ skipped }) => skipped))) };
}

/** A conflict is no failure: the back office's newer row comes with the pull. */
export function throwIfPushHasFailures(results: readonly PushResult[]): void {
  const errors = results.filter(({ conflict, error }) => error && !conflict);
  if (errors.length === 0) return;
  const lines = errors
    .slice(0, 8)
    .map(({ entityType, id, error }) => `${entityType ?? '?'} ${id ?? '?'}: ${error}`);
  const count = { count: errors.length, elements: lines.join('\n') };
  throw new TextError('services.sorvakCloud.pushFailed', count);
}

type Manner = {
  readonly isWhole?: boolean;
  readonly unlisted: Storing['unlisted'];
  readonly refused?: ReadonlySet<string>;
};

async function pullCatalogue(
  side: Side,
  { isWhole = false, unlisted, refused = new Set() }: Manner,
  report: ReportProgress,
): Promise<CatalogueExchange['pull']> {
  const before = { versions: await getCatalogVersions(), fingerprints: await getCatalogPushFingerprints() };
  const since = isWhole ? {} : sinceMapOf(before.versions);
  if (side.isLocked) {
    // What can't be sent any more gives way: the back office's rows of its type all come again.
    const local = await readLocalCatalogue();
    for (const { entityType } of buildPushOperations({ local, ...before })) delete since[entityType];
  }
  report('pull', 0.52);
  const query =
    Object.keys(since).length > 0 ? `?since_map=${encodeURIComponent(JSON.stringify(since))}` : '';
  const answer = await askBackOffice(`/api/quillora-device/catalog/pull${query}`, {
    headers: await getAuthHeaders(),
  });
  if (!answer.ok) throw refusal(answer, 'Pull catalogue');
  await persistBlNomFromResponse(answer.body);
  const pulled = readPulled(answer.body.data);

  report('import', 0.72);
  const sent = (await readUnderWay()) ?? {};
  await noteUnderWay(sent);
  const local = await readLocalCatalogue();
  const oldContent = oldContentIn(side, isWhole, before, sent);
  const organizationId = (await readClaims()).organization_id;
  const leftOut = await storePulled({
    pulled,
    isOld: (row) => oldContent(row) !== undefined,
    known: isWhole ? [] : Object.keys(before.versions),
    organizationId: organizationId ? String(organizationId) : null,
    unlisted,
    refused,
  });
  const after = await readLocalCatalogue();

  report('finalize', 0.9);
  // At the first pull, and where nothing can be sent, what the back office doesn't have isn't offered.
  const isFirst = Object.keys(before.versions).length === 0 && Object.keys(sent).length === 0;
  const isSettled = !takesChanges(side) || isFirst || isWhole;
  const versions: CatalogVersions = {};
  for (const [key, version] of isWhole ? [] : Object.entries(before.versions)) {
    const isGone = local.has(key) && !after.has(key);
    if (entityOf(key) && !isGone) versions[key] = version;
  }
  const there = new Map<string, string | undefined>();
  for (const row of pulled.rows) {
    const { entity, key, payload, version } = row;
    const isLeftOut = leftOut.has(key);
    if (isLeftOut) versions[heldDateKey(entity)] = since[entity] ?? '';
    if (!payload || (isLeftOut && !after.has(key))) delete versions[key];
    // A push of the row that stands here instead must meet a conflict.
    else if (isLeftOut) versions[key] = -1;
    else if (version !== undefined) versions[key] = version;
    there.set(key, (payload && !isLeftOut && oldContent(row)) || after.get(key)?.fingerprint);
  }
  const fingerprints: CatalogFingerprints = {};
  for (const [key, { fingerprint }] of after) {
    const old = before.fingerprints[key];
    // What the import itself has put right isn't an edit.
    const isUntouched = old !== undefined && old === local.get(key)?.fingerprint;
    const known = there.get(key) ?? (isSettled || isUntouched ? fingerprint : old);
    if (known) fingerprints[key] = known;
  }
  await changeCatalogMaps((maps) => Object.assign(maps, { versions, fingerprints }));

  const counts = CATALOG_ENTITIES.map(
    (entity) => [entity, pulled.rows.filter((row) => row.entity === entity).length] as const,
  );
  return {
    serverTime: answer.body.serverTime,
    counts: Object.fromEntries(counts) as Record<CatalogEntity, number>,
    hasChanged:
      local.size !== after.size ||
      [...after].some(([key, row]) => row.fingerprint !== local.get(key)?.fingerprint),
  };
}

/**
 * For a row that says nothing new: the fingerprint of what the back office has. What was changed here since then stays,
 * and is sent next.
 */
function oldContentIn(side: Side, isWhole: boolean, before: CatalogMaps, sent: CatalogFingerprints) {
  return ({ entity, id, key, payload, version }: PulledRow): string | undefined => {
    if (!payload || isWhole || !takesChanges(side) || !isSent(entity)) return undefined;
    const own = () =>
      catalogPayloadFingerprint(serializeForExport({ ...payload, id }, CATALOG_TYPES[entity]));
    if (version !== undefined && before.versions[key] === version) return before.fingerprints[key] ?? own();
    // This register's own copy comes back; here it may have been changed or deleted since.
    return sent[key] && own() === sent[key] ? sent[key] : undefined;
  };
}
