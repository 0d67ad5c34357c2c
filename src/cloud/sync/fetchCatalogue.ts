/*
 * Fetches the back office's catalogue as rows, and works out which fingerprint this register would
 * give such a row, so that a pulled row can be compared with what was sent from here.
 */
import { serializeForExport } from '../../records/serializeForExport';
import { askBackOffice, type BackOfficeAnswer, LARGEST_CATALOGUE, refusal } from '../client/askBackOffice';
import { persistBlNomFromResponse } from '../client/deviceState';
import { getAuthHeaders } from '../client/deviceToken';
import { catalogPayloadFingerprint } from './catalogPayloadFingerprint';
import { type Pulled, type PulledRow, readPulled } from './pullData';
import { CATALOG_TYPES } from './REALM_EXPORT_KEYS';
import type { sinceMapOf } from './sinceMap';

/** What the back office has; of types with a date, what has changed since then. */
export async function fetchCatalogue(
  since: ReturnType<typeof sinceMapOf> = {},
): Promise<Pulled & { readonly answer: BackOfficeAnswer }> {
  // Without dates the parameter is left out altogether; that is how a whole pull, which passes an
  // empty map, asks for everything.
  const query =
    Object.keys(since).length > 0 ? `?since_map=${encodeURIComponent(JSON.stringify(since))}` : '';
  const answer = await askBackOffice(`/api/quillora-device/catalog/pull${query}`, {
    headers: await getAuthHeaders(),
    largest: LARGEST_CATALOGUE,
  });
  if (!answer.ok) throw refusal(answer, 'Pull catalogue');
  await persistBlNomFromResponse(answer.body);
  // The answer goes along because pullCatalogue still takes serverTime from it.
  return { ...readPulled(answer.body.data), answer };
}

/** What the row's fingerprint would be here. */
export const fingerprintThere = ({ entity, id, payload }: PulledRow): string =>
  catalogPayloadFingerprint(serializeForExport({ ...payload, id }, CATALOG_TYPES[entity]));
