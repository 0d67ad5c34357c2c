/*
 * Sends batches of catalogue edits to the back office and writes to the local store what it has
 * confirmed. A batch runs through push from planning to storing in one turn of the catalogue
 * queue. Records that the house doesn't have yet are split off while seeding is open and written
 * here without being sent. Confirmed rows also update the maps of versions and fingerprints, from
 * which the next batch takes its expected versions. A request that fails or isn't accepted throws
 * a code; refusals, conflicts and failed writes come back in the outcome.
 */
import { RealmService } from '../../data/RealmService';
import type { BoutonEcran } from '../../data/records';
import { messageOf } from '../../platform/messageOf';
import { importData } from '../../records/importData';
import { serializeForExport } from '../../records/serializeForExport';
import { inCatalogueQueue } from '../catalogueQueue';
import { askBackOffice, type BackOfficeAnswer } from '../client/askBackOffice';
import { type CatalogVersions, changeCatalogMaps, getCatalogVersions } from '../client/catalogMaps';
import { getAuthHeaders } from '../client/deviceToken';
import { liftProfile, profileRemover, switchByProfile } from '../profile/profileFlags';
import { SorvakCloudService } from '../SorvakCloudService';
import { seedingRecord } from '../seeding/seedingRecord';
import { catalogPayloadFingerprint } from '../sync/catalogPayloadFingerprint';
import { CATALOG_TYPES, isCatalogEntity, REALM_EXPORT_KEYS } from '../sync/REALM_EXPORT_KEYS';
import { removeCatalogRow } from '../sync/removeCatalogRow';
import { holdDate } from '../sync/sinceMap';
import type {
  CatalogEditOperation,
  CatalogEditOutcome,
  CatalogEditPushResult,
  EditedBy,
} from './CatalogEditOperation';

/**
 * Both fields may be missing, as they also come from an answer; apply refuses such a result.
 */
type Key = Pick<CatalogEditPushResult, 'entityType' | 'id'>;
/** A confirmed row as both sides have it now; nothing when it was deleted. */
type Applied = { readonly version?: number | string; readonly fingerprint: string } | null;

/**
 * The key of the version and fingerprint maps, for instance article:a1.
 */
const keyOf = ({ entityType, id }: Key) => `${entityType}:${id}`;

/** While the back office owns the catalogue, edits go there first, and are written here once they are confirmed. */
export const CatalogCloudEditGateway = {
  /**
   * Sends one batch; edits wait for each other, so that the second knows what became of the first. What depends on the
   * catalogue is given as a function, which is called in its turn.
   */
  push(
    planned: readonly CatalogEditOperation[] | (() => readonly CatalogEditOperation[]),
    { editedBy }: { readonly editedBy?: EditedBy } = {},
  ): Promise<CatalogEditOutcome> {
    return inCatalogueQueue(async () => {
      const operations = typeof planned === 'function' ? planned() : planned;
      // One record that is gone turns the whole batch into a conflict, so that no half of it is
      // sent.
      const gone = operations.filter(isGone);
      if (gone.length > 0)
        return outcomeOf(
          gone.map(({ entityType, id }) => ({ entityType, id, conflict: true })),
          [],
        );
      const headers = await getAuthHeaders();
      const versions = await getCatalogVersions();
      // Outside seeding nothing is held back and the whole batch is sent.
      const own = (await seedingRecord.isOpen()) ? operations.filter(isOwn(versions)) : [];
      const sent = operations.filter((operation) => !own.includes(operation));
      // Nothing is left for the back office, so no request is made.
      if (own.length > 0 && sent.length === 0) return outcomeOf([], applyOwn(own));
      // Before the first pull this register's rows may be others than those of the same ids there.
      if (operations.length > 0 && Object.keys(versions).length === 0)
        return outcomeOf([], operations.map(failedFor('catalog_sync_needed')));

      const body = { operations: prepare(sent, versions), edit_mode: true, edited_by: editedBy };
      // A rejected request becomes catalog_edit_offline. The batch may have arrived all the same,
      // which is why a creation is tried again with the same ids.
      const answer = await askBackOffice('/api/quillora-device/catalog/push', {
        method: 'POST',
        headers,
        body,
      }).catch((error) => {
        console.warn('[CatalogCloudEditGateway] push :', messageOf(error));
        throw new Error('catalog_edit_offline');
      });
      // Thrown before anything is applied, so a batch that wasn't accepted changes nothing here.
      if (!answer.accepted) throw new Error(codeOf(answer));

      const results = resultsOf(answer);
      // Each operation sent needs a result with its type and id; silence counts as not_confirmed,
      // not as success.
      const unanswered = sent.filter(
        (operation) => !results.some((result) => keyOf(result) === keyOf(operation)),
      );
      // Conflicts are left out here because outcomeOf collects them from the results by itself.
      const refused = results.filter(({ ok, conflict }) => !ok && !conflict);
      // Results are applied one by one: of an article that is confirmed and a button in conflict,
      // the article is written here. Only a literal true counts as a yes.
      const failures = await applyConfirmed(results.filter(({ ok }) => ok === true));
      const outcome = outcomeOf(results, [
        ...refused.map((result) => (result.error ? result : { ...result, error: 'not_confirmed' })),
        ...unanswered.map(failedFor('not_confirmed')),
        ...failures,
      ]);
      // The register's own part waits for the sent part: a button kept here isn't written when the
      // article it belongs to was not confirmed.
      return outcome.ok ? outcomeOf(results, applyOwn(own)) : outcome;
    });
  },

  /** Tells the back office that nobody edits here any more; never fails. */
  async endEditSession(): Promise<void> {
    // Every failure ends in a warning, also one while the headers are fetched, since that happens
    // inside the try.
    const warn = (text: string) => console.warn(`[CatalogCloudEditGateway] fin de session : ${text}`);
    try {
      const path = '/api/quillora-device/catalog/edit-session/end';
      const answer = await askBackOffice(path, { method: 'POST', headers: await getAuthHeaders() });
      if (!answer.accepted) warn(`réponse HTTP ${answer.status}`);
    } catch (error) {
      warn(`échec réseau ${messageOf(error)}`);
    }
  },
};

const failedFor =
  (error: string) =>
  ({ entityType, id }: Key): CatalogEditPushResult => ({ entityType, id, error });

function outcomeOf(
  results: readonly CatalogEditPushResult[],
  errors: readonly CatalogEditPushResult[],
): CatalogEditOutcome {
  // An outcome is ok without conflicts and errors; the results go along untouched for the caller.
  const conflicts = results.filter(({ conflict }) => conflict);
  return { ok: conflicts.length === 0 && errors.length === 0, conflicts, errors, results };
}

function prepare(operations: readonly CatalogEditOperation[], versions: CatalogVersions) {
  // withVersion is a mark for this side and is taken out of what is sent.
  return operations.map(({ withVersion, ...operation }) => {
    // A record without a known version is sent without any expectation.
    const version = withVersion ? versions[keyOf(operation)] : undefined;
    // The type is tested, not the truth of the value, so a version 0 is sent too. The number 7
    // goes as expected_version, a date text as expected_updated_at.
    if (typeof version === 'number') return { ...operation, expected_version: version };
    return version ? { ...operation, expected_updated_at: version } : operation;
  });
}

function codeOf({ body }: BackOfficeAnswer): string {
  // The code has precedence over the error text; anything that isn't a non-empty text gives the
  // general code.
  const given = body.code || body.error;
  return typeof given === 'string' && given ? given : 'catalog_edit_push_failed';
}

function resultsOf({ body: { results } }: BackOfficeAnswer): readonly CatalogEditPushResult[] {
  // A body without a list gives no results, so push reports each operation it sent as not
  // confirmed.
  return Array.isArray(results) ? results.filter((result) => result && typeof result === 'object') : [];
}

/** Deleted by a sync since its dialog was opened: what was changed would make a fragment of it there. */
const isGone = ({ entityType, id, withVersion }: CatalogEditOperation): boolean =>
  withVersion === true && !RealmService.getReadable().find(CATALOG_TYPES[entityType], id);

/**
 * Whether the house has never had the record, nor the screen on which a button is made: there it would be a fragment.
 */
const isOwn =
  (versions: CatalogVersions) =>
  (operation: CatalogEditOperation): boolean => {
    // A known version means that the house has the record, so its edit must be sent.
    if (keyOf(operation) in versions) return false;
    const { entityType, id, payload } = operation;
    // Payloads of articles and screens have no such field, so the screen test concerns buttons.
    const ecran = (payload as Partial<BoutonEcran> | undefined)?.idEcranMenuKiosk;
    const isHere = RealmService.getReadable().find(CATALOG_TYPES[entityType], id) !== null;
    // A new article is neither here nor tied to a screen, so it is sent, while its button on a
    // screen unknown to the house stays here.
    return isHere || (ecran !== undefined && !(keyOf({ entityType: 'ecran', id: ecran }) in versions));
  };

/** The next sync offers them, as any change that was made here. */
const applyOwn = (own: readonly CatalogEditOperation[]) =>
  applyAll(
    own.map(({ payload, ...operation }) => ({ ...operation, data: { id: operation.id, payload } })),
    null,
  ).failures;

/** Writes here what is so there; answers what couldn't be written. */
async function applyConfirmed(results: readonly CatalogEditPushResult[]): Promise<CatalogEditPushResult[]> {
  if (results.length === 0) return [];
  // Null without a pairing summary or organization; the import gets it as it is.
  const organizationId = (await SorvakCloudService.getPairingSummary())?.organizationId;
  const { applied, failures } = applyAll(results, organizationId ? String(organizationId) : null);
  // Only rows that were written here reach the maps. A failed one keeps its old version, so the
  // register doesn't claim to have what it couldn't store.
  await changeCatalogMaps(({ versions, fingerprints }) => {
    for (const [key, row] of applied) {
      // Cut at the first colon, so an id that has colons itself does no harm.
      const entity = key.slice(0, key.indexOf(':'));
      if (isCatalogEntity(entity)) holdDate(versions, entity);
      // Null stands for a deletion: version and fingerprint go together, or the key would still
      // count as known to the house.
      if (!row) {
        delete versions[key];
        delete fingerprints[key];
        continue;
      }
      // An answer without a version leaves the last known one in place, while the fingerprint is
      // renewed regardless.
      if (row.version !== undefined) versions[key] = row.version;
      fingerprints[key] = row.fingerprint;
    }
  });
  return failures;
}

function applyAll(results: readonly CatalogEditPushResult[], organizationId: string | null) {
  const applied = new Map<string, Applied>();
  const failures: CatalogEditPushResult[] = [];
  for (const result of results) {
    // A result of another type is passed over; the operation it may have been meant for has no
    // matching key and is reported by push as unanswered.
    if (!isCatalogEntity(result.entityType)) continue;
    // Caught for each row, so that one that can't be stored doesn't keep the rest of the batch
    // from being written.
    try {
      applied.set(keyOf(result), apply(result, organizationId));
    } catch (error) {
      console.warn(`[CatalogCloudEditGateway] application locale ${keyOf(result)} :`, messageOf(error));
      failures.push(failedFor('local_apply_failed')(result));
    }
  }
  return { applied, failures };
}

/**
 * Throws whenever the record isn't stored as confirmed; applyAll turns that into
 * local_apply_failed.
 */
function apply(result: CatalogEditPushResult, organizationId: string | null): Applied {
  const { entityType, id, deleted, data } = result;
  if (!isCatalogEntity(entityType) || !id) throw new Error('Résultat sans fiche');
  const realm = RealmService.getRealm();
  if (deleted) {
    realm.write(() => removeCatalogRow(realm, entityType, id));
    return null;
  }
  if (!data) throw new Error('résultat ok sans data, rien appliqué localement');
  const type = CATALOG_TYPES[entityType];
  // The id of data is set last and wins over one inside the payload.
  const rows = { [REALM_EXPORT_KEYS[entityType]]: [{ ...data.payload, id: data.id }] };
  realm.write(() => {
    // The register's own profile flags are lifted before the import and set again after it.
    // Otherwise the house's value would replace the register's, and a screen shown only here would
    // vanish when renamed.
    const profile = liftProfile(realm);
    const [skipped] = importData(realm, rows, [type], { organizationId });
    // A skipped row is thrown, as importData reports it without failing.
    if (skipped) throw new Error(skipped.reason);
    switchByProfile(realm, profile);
  });
  // Read back from the store, because the fingerprint is taken of the row as it is kept here,
  // without the profile, and not of the payload in the answer.
  const row = realm.find(type, id);
  if (!row) throw new Error('La fiche confirmée est une autre');
  return {
    version: typeof data.version === 'number' ? data.version : data.updated_at || undefined,
    fingerprint: catalogPayloadFingerprint(profileRemover()(type, serializeForExport(row, type))),
  };
}
