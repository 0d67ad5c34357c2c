import { TextError } from '../../i18n/TextError';
import { askBackOffice, LARGEST_CATALOGUE, refusal } from '../client/askBackOffice';
import {
  type CatalogFingerprints,
  changeCatalogMaps,
  getCatalogPushFingerprints,
  getCatalogVersions,
} from '../client/catalogMaps';
import { persistCatalogLockedByBoFromResponse } from '../client/deviceState';
import { getAuthHeaders } from '../client/deviceToken';
import { buildPushOperations } from './buildPushOperations';
import { entityOf, readLocalCatalogue, rowKey } from './localCatalogue';
import type { ReportProgress } from './SyncProgressReport';
import { noteUnderWay, readUnderWay } from './underWay';

type PushResult = {
  readonly entityType?: unknown;
  readonly id?: unknown;
  readonly ok?: unknown;
  readonly conflict?: unknown;
  readonly error?: unknown;
};

export type PushOutcome = {
  readonly answer: Readonly<Record<string, unknown>>;
  /** The rows that it neither took nor has newer, whatever it said: they stay here, and are offered again. */
  readonly open: ReadonlySet<string>;
  readonly taken: ChangesTaken;
};

/** How much the back office has taken, for people. */
export type ChangesTaken = {
  readonly articles: number;
  /** Also articles that were deleted here. */
  readonly others: number;
  /** What it neither took nor has newer. */
  readonly refused: number;
};

export const NOTHING_SENT: PushOutcome = {
  answer: { results: [] },
  open: new Set(),
  taken: { articles: 0, others: 0, refused: 0 },
};

/** Sends what was changed here, or everything. */
export async function pushChanges(isWhole: boolean, report: ReportProgress): Promise<PushOutcome> {
  const local = await readLocalCatalogue();
  const [versions, fingerprints] = [await getCatalogVersions(), await getCatalogPushFingerprints()];
  const operations = buildPushOperations({ local, versions, fingerprints, isWhole });
  report('export', 0.2);
  if (operations.length === 0) return NOTHING_SENT;

  report('push', 0.32);
  const sent: CatalogFingerprints = {};
  for (const { entityType, id, payload } of operations) {
    const key = rowKey(entityType, id);
    if (payload) sent[key] = local.get(key)!.fingerprint;
  }
  // What an earlier try has sent may be there, too: it tells this register's own rows from another one's.
  await noteUnderWay({ ...(await readUnderWay()), ...sent });
  // The answer may repeat each row.
  const largest = LARGEST_CATALOGUE;
  const request = { method: 'POST', headers: await getAuthHeaders(), body: { operations }, largest };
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
  const settled = new Set([...taken, ...keysOf(results.filter(({ conflict }) => conflict))]);
  const articles = taken.filter((key) => sent[key] && entityOf(key) === 'article').length;
  const open = new Set(Object.keys(sent).filter((key) => !settled.has(key)));
  const others = taken.length - articles;
  return { answer: answer.body, open, taken: { articles, others, refused: open.size } };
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
