import { RealmService } from '../../data/RealmService';
import { endStandIn } from '../../data/standIns';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { writeSurely } from '../../data/writeSurely';
import { dropDefaultManager } from '../../operators/dropDefaultManager';
import { somebodyCanManage } from '../../operators/somebodyCanManage';
import { DEFAULT_MANAGER } from '../../operators/UserInitializationService';
import {
  type ModeDuCatalogue,
  moveOldPayments,
  removeLocalModesSupersededByPull,
} from '../../payment_modes/removeLocalModesSupersededByPull';
import type { PlainRecord } from '../../platform/PlainReading';
import { importData } from '../../records/importData';
import { liftProfile, switchByProfile } from '../profile/profileFlags';
import { rowKey } from './localCatalogue';
import type { PullPlan, Row } from './planPull';
import { CATALOG_TYPES, REALM_EXPORT_KEYS } from './REALM_EXPORT_KEYS';
import { mergeDoubleSeeds, pruneElementsOrphelins, removeRows } from './reconcile';

type Storing = PullPlan & {
  readonly organizationId: string | null;
  /** Whether the back office alone decides who works here. */
  readonly isMaster: boolean;
};

class NobodyCanManage extends Error {}

const isOperator = ({ entity }: Row) => ['utilisateur', 'groupe_utilisateur'].includes(entity);

/** Brings one pull into the database in one write. Answers which rows couldn't be stored, or removed. */
export async function storePulled(storing: Storing): Promise<ReadonlySet<string>> {
  await moveOldPayments(modesThere(RealmService.getRealm(), storing));
  try {
    return await writeSurely(() => store(RealmService.getRealm(), storing, false));
  } catch (error) {
    if (!(error instanceof NobodyCanManage)) throw error;
    console.warn('[ProgrammationSync] Operators left out: no manager could log in any more');
    return writeSurely(() => store(RealmService.getRealm(), storing, true));
  }
}

function store(realm: ObjectStore, storing: Storing, keepsOperators: boolean): Set<string> {
  const { old, before, organizationId } = storing;
  const listed = storing.rows.filter(({ payload }) => payload);
  const isKept = (row: Row) => keepsOperators && isOperator(row);
  // Also the deleted ones: they go as soon as somebody else can manage.
  const leftOut = new Set([...storing.rows, ...storing.gone].filter(isKept).map(({ key }) => key));
  const rows = storing.rows.filter((row) => !isKept(row));
  const deleted = rows.filter(({ payload }) => !payload);
  const there = new Set([...Object.keys(before.versions), ...listed.map(({ key }) => key)]);
  for (const { key } of deleted) there.delete(key);
  const gone = [...deleted, ...storing.gone.filter((row) => !isKept(row))];
  const goneKeys = new Set(gone.map(({ key }) => key));
  const isCategoryGone = (id: string) => goneKeys.has(rowKey('famille', id));

  const profile = liftProfile(realm);
  const isThere = (key: string) => there.has(key);
  removeLocalModesSupersededByPull(modesThere(realm, storing));
  const data: Record<string, PlainRecord[]> = {};
  for (const row of rows) {
    if (!row.payload) continue;
    // It takes the place of one that only named what was sold.
    const isFirst = endStandIn(realm, CATALOG_TYPES[row.entity], row.id);
    if (old.has(row.key) && !isFirst) continue;
    const key = REALM_EXPORT_KEYS[row.entity];
    data[key] ??= [];
    data[key].push(
      row.entity === 'article' ? inItsCategory(realm, row.id, row.payload, isCategoryGone) : row.payload,
    );
  }
  for (const { type, id } of importData(realm, data, null, { organizationId }))
    for (const { key, entity, id: pulledId } of listed)
      if (CATALOG_TYPES[entity] === type && pulledId === id) leftOut.add(key);

  for (const key of removeRows(realm, gone)) leftOut.add(key);
  pruneElementsOrphelins(realm);
  mergeDoubleSeeds(realm, isThere);
  switchByProfile(realm, profile);
  // Nobody could give this one a PIN any more.
  if (storing.isMaster && !isThere(rowKey('utilisateur', DEFAULT_MANAGER.id))) dropDefaultManager(realm);
  if (!keepsOperators && !somebodyCanManage(realm)) throw new NobodyCanManage();
  return leftOut;
}

/** A dish that has none any more because the back office has deleted its category stays in that: it says who makes it. */
function inItsCategory(
  realm: ObjectStore,
  id: string,
  payload: PlainRecord,
  isGone: (categoryId: string) => boolean,
): PlainRecord {
  const famille = realm.find('Article', id)?.famille;
  if (!famille || payload.famille || !isGone(famille.id)) return payload;
  const { famille: _, ...others } = payload;
  return others;
}

/** The modes that the back office has make room for each other never, only this register's own do. */
function modesThere(realm: ObjectStore, { rows, before }: PullPlan): ModeDuCatalogue[] {
  const listed = rows.flatMap(({ entity, payload }): ModeDuCatalogue[] =>
    entity === 'mode_paiement' && payload ? [payload] : [],
  );
  if (listed.length === 0) return [];
  // Also one that it has just deleted: that keeps its name.
  const there = new Set(Object.keys(before.versions));
  const others = Array.from(realm.all('ModePaiement')).filter(({ id }) =>
    there.has(rowKey('mode_paiement', id)),
  );
  return [...listed, ...others];
}
