import { loadRealmConfig } from '../data/loadRealmConfig';
import { TYPES } from '../data/payment_modes/createDefaultModePaiement';
import { writeSetting } from '../data/writeSetting';
import { writeWithin } from '../data/writeWithin';

/** What tells whether two payment modes, here and in the back office, are the same. */
export type ModeDuCatalogue = {
  readonly id?: string | number | null;
  readonly type?: string | null;
  readonly devise?: string | null;
};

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

/**
 * Makes room for the modes just pulled from the back office, before they are imported: a mode of the register's
 * own that is the same as a pulled one goes, and its payments move to the one that stays. Also give the modes that
 * the back office has and didn't send again: they aren't the register's own.
 */
export function removeLocalModesSupersededByPull(modes: readonly ModeDuCatalogue[] | null | undefined): void {
  const pulledIds = new Map<string, string[]>();
  for (const mode of Array.isArray(modes) ? modes : []) {
    const key = getCatalogDedupeKey(mode);
    if (key && mode.id) pulledIds.set(key, [...(pulledIds.get(key) ?? []), String(mode.id)]);
  }
  if (pulledIds.size === 0) return;

  writeWithin((realm) => {
    for (const mode of realm.all('ModePaiement').toArray()) {
      const ids = pulledIds.get(getCatalogDedupeKey(mode) ?? '');
      if (!ids || ids.includes(mode.id)) continue;
      const keptId = ids.toSorted()[0]!;
      for (const paiement of realm.all('PaiementTicket').where({ modePaiementId: mode.id }).toArray()) {
        paiement.modePaiementId = keptId;
      }
      if (loadRealmConfig('quick_payment_mode_id') === mode.id)
        writeSetting(realm, 'quick_payment_mode_id', keptId);
      realm.delete(mode);
    }
  });
}
