import { RealmService } from '../../data/RealmService';
import { tellPrinterDeleted } from '../../data/tellPrinterDeleted';
import { refusal } from '../client/askBackOffice';
import {
  type CatalogMaps,
  changeCatalogMaps,
  getCatalogPushFingerprints,
  getCatalogVersions,
} from '../client/catalogMaps';
import { readClaims } from '../client/deviceToken';
import { buildPushOperations } from './buildPushOperations';
import { fetchCatalogue } from './fetchCatalogue';
import { type LocalCatalogue, readLocalCatalogue } from './localCatalogue';
import { mapsAfterPull } from './mapsAfterPull';
import { isAdoption, type PullOrder, planPull } from './planPull';
import { CATALOG_ENTITIES, type CatalogEntity } from './REALM_EXPORT_KEYS';
import { rowsHere } from './reconcile';
import type { ReportProgress } from './SyncProgressReport';
import { sinceMapOf } from './sinceMap';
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

/** Fetches what has changed in the back office, and notes what both sides have now. `open` was sent and not taken. */
export async function pullCatalogue(
  order: PullOrder,
  open: ReadonlySet<string>,
  report: ReportProgress,
): Promise<PullOutcome> {
  const before = { versions: await getCatalogVersions(), fingerprints: await getCatalogPushFingerprints() };
  const since = await sinceFor(order, before);
  report('pull', 0.52);
  const { answer, ...pulled } = await fetchCatalogue(since);
  // This catalogue can't give way to nothing.
  if (isAdoption(order) && !pulled.rows.some(({ payload }) => payload))
    throw refusal(answer, 'Pull catalogue');

  report('import', 0.72);
  const sent = (await readUnderWay()) ?? {};
  const here = rowsHere(RealmService.getReadable());
  const plan = planPull({ order, pulled, since, before, sent, open, here });
  await noteUnderWay(plan.ownCopies);
  const local = await readLocalCatalogue();
  const { organization_id } = await readClaims();
  const organizationId = organization_id ? String(organization_id) : null;
  const leftOut = await storePulled({ ...plan, organizationId, isMaster: order.isMaster });
  // Who adopts another catalogue gives up only this register's own printers.
  if (!isAdoption(order)) tellPrintersDeleted(local);
  const after = await readLocalCatalogue();

  report('finalize', 0.9);
  const known = mapsAfterPull({ plan, since, leftOut, local, after });
  await changeCatalogMaps((maps) => Object.assign(maps, known));
  const counts = CATALOG_ENTITIES.map(
    (entity) => [entity, plan.rows.filter((row) => row.entity === entity).length] as const,
  );
  return {
    serverTime: answer.body.serverTime,
    counts: Object.fromEntries(counts) as Record<CatalogEntity, number>,
    hasChanged:
      local.size !== after.size ||
      [...after].some(([key, row]) => row.fingerprint !== local.get(key)?.fingerprint),
  };
}

/** Since when each type's changes are missing here. Where changes give way, the back office's rows all come again. */
async function sinceFor({ isWhole, changesHere }: PullOrder, before: CatalogMaps) {
  const since = isWhole ? {} : sinceMapOf(before.versions);
  if (changesHere !== 'giveWay') return since;
  const local = await readLocalCatalogue();
  for (const { entityType } of buildPushOperations({ local, ...before })) delete since[entityType];
  return since;
}

function tellPrintersDeleted(before: LocalCatalogue): void {
  const realm = RealmService.getReadable();
  for (const { entity, id, payload } of before.values())
    if (entity === 'imprimante' && !realm.find('Imprimante', id))
      tellPrinterDeleted(id, new Date(String(payload.dateModification)));
}
