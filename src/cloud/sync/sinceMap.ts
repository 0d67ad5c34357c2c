import type { CatalogVersions } from '../client/catalogMaps';
import { CATALOG_ENTITIES, type CatalogEntity } from './REALM_EXPORT_KEYS';

/** These are always pulled whole: the register shows them as the back office has them. */
const MIRRORED = ['ecran', 'bouton_ecran', 'salle', 'plan_element'] as const satisfies CatalogEntity[];

export const isMirrored = (entity: string) => (MIRRORED as readonly string[]).includes(entity);

/**
 * Beside the rows' versions stands, under ":" and the type, a date that must not move on yet: that of the last pull of
 * which everything was stored, or nothing if there was none.
 */
export const heldDateKey = (entity: string) => `:${entity}`;

/** Since when each type's changes are missing here; what isn't named is pulled whole. */
export function sinceMapOf(versions: CatalogVersions): Partial<Record<CatalogEntity, string>> {
  const latest = new Map<string, number>();
  for (const [key, version] of Object.entries(versions)) {
    const entity = key.slice(0, key.indexOf(':'));
    const date = entity && version !== '' ? new Date(version).getTime() : Number.NaN;
    if (!Number.isNaN(date)) latest.set(entity, Math.max(date, latest.get(entity) ?? date));
  }
  const since: Partial<Record<CatalogEntity, string>> = {};
  for (const entity of CATALOG_ENTITIES) {
    const held = versions[heldDateKey(entity)];
    const date = held === undefined ? latest.get(entity) : Date.parse(String(held));
    if (!isMirrored(entity) && date !== undefined && !Number.isNaN(date))
      since[entity] = new Date(date).toISOString();
  }
  return since;
}

/**
 * Call before a single row gets a newer version than its type was pulled with: what else has changed there since the
 * last pull would never arrive.
 */
export function holdDate(versions: CatalogVersions, entity: CatalogEntity): void {
  versions[heldDateKey(entity)] ??= sinceMapOf(versions)[entity] ?? '';
}
