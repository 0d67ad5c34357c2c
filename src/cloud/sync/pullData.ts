import { isObject } from '../../platform/isObject';
import type { PlainRecord } from '../../platform/PlainReading';
import { rowKey } from './localCatalogue';
import { withoutOwnFields } from './ownFields';
import { CATALOG_ENTITIES, type CatalogEntity } from './REALM_EXPORT_KEYS';

/** A row as the back office sent it; without a payload it was deleted there. */
export type PulledRow = {
  readonly entity: CatalogEntity;
  readonly id: string;
  readonly key: string;
  readonly payload?: PlainRecord;
  readonly version?: number | string;
};

export type Pulled = {
  readonly rows: readonly PulledRow[];
  /** What the back office has of these types, also what nobody can read. */
  readonly listed: ReadonlySet<string>;
  /** The types of which the answer said something, if only that there is nothing. */
  readonly entities: ReadonlySet<CatalogEntity>;
};

type Fields = Readonly<Record<string, unknown>>;

/** Reads the lists of a pull's answer; what is neither a row nor a deletion is left out. */
export function readPulled(data: unknown): Pulled {
  const lists = isObject(data) ? data : {};
  const entities = CATALOG_ENTITIES.filter((entity) => Array.isArray(lists[entity]));
  const listed = new Set<string>();
  const rows = entities.flatMap((entity) =>
    (lists[entity] as unknown[]).flatMap((entry): PulledRow[] => {
      if (!isObject(entry)) return [];
      const { payload, deleted, version, updated_at } = entry;
      const id = entry.id || (isObject(payload) && payload.id);
      if (id && deleted !== true) listed.add(rowKey(entity, id));
      if (!id || (deleted !== true && !isObject(payload))) return [];
      return [
        {
          entity,
          id: String(id),
          key: rowKey(entity, id),
          payload: deleted === true ? undefined : readPayload(entity, String(id), payload as Fields),
          version: typeof version === 'number' ? version : updated_at ? String(updated_at) : undefined,
        },
      ];
    }),
  );
  return { rows, listed, entities: new Set(entities) };
}

function readPayload(entity: CatalogEntity, id: string, payload: Fields): PlainRecord {
  const shared = { ...withoutOwnFields(payload), id };
  if (entity !== 'famille') return shared;
  return { ...shared, centresProduction: normalizeCentresProductionIds(payload.centresProduction) };
}

export function normalizeCentresProductionIds(centres: unknown): string[] {
  if (!Array.isArray(centres)) return [];
  return centres
    .map((centre) => (isObject(centre) ? centre.id : centre))
    .map((id) => (typeof id === 'string' || typeof id === 'number' ? String(id).trim() : ''))
    .filter(Boolean);
}
