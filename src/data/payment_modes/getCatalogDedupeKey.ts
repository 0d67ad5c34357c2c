import type { ModeDuCatalogue } from './ModeDuCatalogue';
import { TYPES } from './TYPES';

const ONE_OF_A_KIND = new Set<string>([
  TYPES.ESPECES,
  TYPES.CARTE,
  TYPES.CHEQUE,
  TYPES.POURBOIRE_ESPECES,
  TYPES.POURBOIRE_TPE,
]);

/** Modes with the same key are the same mode. Null for types of which there may be several. */
export function getCatalogDedupeKey({ type, devise }: ModeDuCatalogue): string | null {
  if (type === TYPES.ESPECES_DEVISE) return `${type}:${devise ?? ''}`;
  return type && ONE_OF_A_KIND.has(type) ? type : null;
}
