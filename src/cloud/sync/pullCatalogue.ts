import { RealmService } from '../../data/RealmService';
import { tellPrinterDeleted } from '../../data/tellPrinterDeleted';
import { refusal } from '../client/askBackOffice';
import {
  type CatalogFingerprints,
  type CatalogMaps,
  changeCatalogMaps,
  getCatalogPushFingerprints,
  getCatalogVersions,
} from '../client/catalogMaps';
import { readClaims } from '../client/deviceToken';
import { type BackOfficeSide, takesChanges, type Unlisted } from './BackOfficeSide';
import { buildPushOperations, isSent } from './buildPushOperations';
import { fetchCatalogue, fingerprintThere } from './fetchCatalogue';
import { entityOf, type LocalCatalogue, readLocalCatalogue } from './localCatalogue';
import { mapsAfterPull } from './mapsAfterPull';
import type { PulledRow } from './pullData';
import { CATALOG_ENTITIES, type CatalogEntity } from './REALM_EXPORT_KEYS';
import type { ReportProgress } from './SyncProgressReport';
import { isMirrored, sinceMapOf } from './sinceMap';
import { storePulled } from './storePulled';
import { noteUnderWay, readUnderWay } from './underWay';

/** What a pull has brought. */
export type PullOutcome = {
  readonly serverTime: unknown;
  /** How many rows came of each type, the deleted ones included. */
  readonly counts: Readonly<Record<CatalogEntity, number>>;
  /** Whether the register's catalogue is another one now: some types always come whole. */
  readonly hasChanged: boolean;
};

type Manner = {
  readonly isWhole?: boolean;
  readonly unlisted: Unlisted;
  /** What was sent without having been taken. */
  readonly open?: ReadonlySet<string>;
  /** This catalogue gives way to the back office's, which therefore can't be nothing. */
  readonly isAdoption?: boolean;
  /** The back office owns the catalogue, and nobody has put that off here. */
  readonly isMaster?: boolean;
};

/** A house that has set up none of these doesn't take this register's away. */
const NEEDED_TO_SELL: readonly CatalogEntity[] = [
  ...(['tva', 'taxe', 'profil_taxe', 'profil_taxe_regle', 'devise', 'mode_paiement', 'imprimante'] as const),
];

/** Fetches what has changed in the back office, and notes what both sides have now. */
export async function pullCatalogue(
  side: BackOfficeSide,
  { isWhole = false, unlisted, open = new Set(), isAdoption = false, isMaster = false }: Manner,
  report: ReportProgress,
): Promise<PullOutcome> {
  const before = { versions: await getCatalogVersions(), fingerprints: await getCatalogPushFingerprints() };
  const since = isWhole ? {} : sinceMapOf(before.versions);
  if (side.isLocked) {
    // What can't be sent any more gives way: the back office's rows of its type all come again.
    const local = await readLocalCatalogue();
    for (const { entityType } of buildPushOperations({ local, ...before })) delete since[entityType];
  }
  report('pull', 0.52);
  const { answer, ...said } = await fetchCatalogue(since);
  if (isAdoption && !said.rows.some(({ payload }) => payload)) throw refusal(answer, 'Pull catalogue');
  const pulled = {
    ...said,
    // A row that was just offered as a new one isn't the one that was deleted there, whose id it may have.
    rows: said.rows.filter(({ key, payload }) => payload || key in before.versions || !open.has(key)),
    // When adopting, a type that isn't named is one of which the back office has nothing.
    entities: isAdoption ? new Set(CATALOG_ENTITIES) : said.entities,
  };

  const has = new Set(pulled.rows.filter(({ payload }) => payload).map(({ entity }) => entity));
  const isIrreplaceable = (entity: CatalogEntity) => NEEDED_TO_SELL.includes(entity) && !has.has(entity);
  // A list that comes whole doesn't name what was deleted. An empty one may be a mistake.
  const wasDeleted = (key: string) =>
    key in before.versions && since[entityOf(key)] === undefined && has.has(entityOf(key));
  const isUnlisted = (key: string) =>
    !pulled.listed.has(key) &&
    (wasDeleted(key) || (isMirrored(entityOf(key)) && pulled.entities.has(entityOf(key))));

  report('import', 0.72);
  const sent = (await readUnderWay()) ?? {};
  // What was changed there since is no copy of this register's any more, also once it is changed back.
  for (const row of pulled.rows)
    if (sent[row.key] && (!row.payload || fingerprintThere(row) !== sent[row.key])) delete sent[row.key];
  await noteUnderWay(sent);
  const local = await readLocalCatalogue();
  const oldContent = oldContentIn(side, isWhole, before, sent);
  const organizationId = (await readClaims()).organization_id;
  const leftOut = await storePulled({
    pulled,
    isOld: (row) => oldContent(row) !== undefined,
    known: isWhole ? [] : Object.keys(before.versions),
    organizationId: organizationId ? String(organizationId) : null,
    isMaster,
    goes: (key) =>
      !open.has(key) &&
      !isIrreplaceable(entityOf(key)) &&
      (wasDeleted(key) ||
        unlisted(key, { had: key in before.versions, hasRooms: has.has('salle') }) === 'goes'),
  });
  // Who adopts another catalogue gives up only this register's own printers.
  if (!isAdoption) tellPrintersDeleted(local);
  const after = await readLocalCatalogue();

  report('finalize', 0.9);
  const isFirst = Object.keys(before.versions).length === 0 && Object.keys(sent).length === 0;
  const known = mapsAfterPull({
    before: isWhole ? { ...before, versions: {} } : before,
    // What the back office doesn't have then isn't offered.
    isSettled: (key) => !open.has(key) && (!takesChanges(side) || isFirst || isWhole),
    ...{ since, rows: pulled.rows, isUnlisted, leftOut, oldContent, local, after },
  });
  await changeCatalogMaps((maps) => Object.assign(maps, known));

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

function tellPrintersDeleted(before: LocalCatalogue): void {
  const realm = RealmService.getReadable();
  for (const { entity, id, payload } of before.values())
    if (entity === 'imprimante' && !realm.find('Imprimante', id))
      tellPrinterDeleted(id, new Date(String(payload.dateModification)));
}

/**
 * For a row that says nothing new: the fingerprint of what the back office has. What was changed here since then stays,
 * and is sent next.
 */
function oldContentIn(
  side: BackOfficeSide,
  isWhole: boolean,
  before: CatalogMaps,
  sent: CatalogFingerprints,
) {
  return (row: PulledRow): string | undefined => {
    const { entity, key, payload, version } = row;
    if (!payload || isWhole || !takesChanges(side) || !isSent(entity)) return undefined;
    if (version !== undefined && before.versions[key] === version)
      return before.fingerprints[key] ?? fingerprintThere(row);
    // This register's own copy comes back; here it may have been changed or deleted since.
    return sent[key] && fingerprintThere(row) === sent[key] ? sent[key] : undefined;
  };
}
