import { RealmService } from '../../data/RealmService';
import { isStandIn } from '../../data/standIns';
import { UNREADABLE_PIN } from '../../operators/UNREADABLE_PIN';
import type { PlainRecord } from '../../platform/PlainReading';
import { wait } from '../../platform/time/wait';
import { exportAllData } from '../../records/exportRecords';
import { PROFILE_FLAGS, profileRemover } from '../profile/profileFlags';
import { catalogPayloadFingerprint } from './catalogPayloadFingerprint';
import { withoutOwnFields } from './ownFields';
import { CATALOG_ENTITIES, CATALOG_TYPES, type CatalogEntity, REALM_EXPORT_KEYS } from './REALM_EXPORT_KEYS';

/** A row of this register's catalogue. */
export type LocalRow = {
  readonly entity: CatalogEntity;
  readonly id: string;
  /** As it would be sent. */
  readonly payload: PlainRecord;
  readonly fingerprint: string;
};

/** By "type:id", in the order of every exchange. */
export type LocalCatalogue = ReadonlyMap<string, LocalRow>;

/** So many fingerprints are made before the page may draw again. */
const SLICE = 500;

export const rowKey = (entity: string, id: unknown) => `${entity}:${id}`;
export const entityOf = (key: string) => key.slice(0, Math.max(key.indexOf(':'), 0)) as CatalogEntity;

/** The whole shared catalogue as it is now; what happens while it is gone through doesn't change it. */
export async function readLocalCatalogue(): Promise<LocalCatalogue> {
  const exported = exportAllData(RealmService.getReadable(), Object.values(CATALOG_TYPES));
  const withoutProfile = profileRemover();
  const rows = new Map<string, LocalRow>();
  for (const entity of CATALOG_ENTITIES) {
    const type = CATALOG_TYPES[entity];
    for (const row of exported[REALM_EXPORT_KEYS[entity]] ?? []) {
      if (!row.id || isStandIn(type, row)) continue;
      if (rows.size % SLICE === SLICE - 1) await wait(0);
      const shared = withoutProfile(type, row);
      rows.set(rowKey(entity, row.id), {
        entity,
        id: String(row.id),
        payload: payloadOf(type, row, shared),
        fingerprint: catalogPayloadFingerprint(shared),
      });
    }
  }
  return rows;
}

/** Without what only holds for this register, such as a flag of its profile, or the mark of a PIN that it couldn't read. */
function payloadOf(type: string, row: PlainRecord, shared: PlainRecord): PlainRecord {
  const payload = withoutOwnFields(shared);
  const flag = PROFILE_FLAGS[type as keyof typeof PROFILE_FLAGS];
  if (flag && row[flag] !== shared[flag]) delete payload[flag];
  if (payload.pin === UNREADABLE_PIN) delete payload.pin;
  return payload;
}
