import { copyFields } from '../data/copyFields';
import { loadRealmConfig } from '../data/loadRealmConfig';
import { TYPES } from '../data/payment_modes/createDefaultModePaiement';
import { RealmService } from '../data/RealmService';
import type { ModePaiement } from '../data/records';
import { isStandIn } from '../data/standIns';
import type { ObjectStore } from '../data/store/ObjectStore';
import { writeSetting } from '../data/writeSetting';
import { writeSurely } from '../data/writeSurely';
import { writeWithin } from '../data/writeWithin';
import { nextTurn } from '../platform/time/nextTurn';

/** What tells whether two payment modes, here and in the back office, are the same. */
export type ModeDuCatalogue = {
  readonly id?: string | number | null;
  readonly type?: string | null;
  readonly devise?: string | null;
};

/** So many payments move at a time. */
const IN_A_STEP = 200;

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

type Modes = readonly ModeDuCatalogue[] | null | undefined;

/** The register's own modes that are the same as one of these, and the id of the one that stays. */
function superseded(
  realm: ObjectStore,
  modes: Modes,
): { readonly mode: ModePaiement; readonly keptId: string }[] {
  const pulledIds = new Map<string, string[]>();
  for (const mode of Array.isArray(modes) ? modes : []) {
    const key = getCatalogDedupeKey(mode);
    if (key && mode.id) pulledIds.set(key, [...(pulledIds.get(key) ?? []), String(mode.id)]);
  }
  return realm
    .all('ModePaiement')
    .toArray()
    .flatMap((mode) => {
      // What was paid with a mode that is gone keeps its name.
      if (isStandIn('ModePaiement', mode)) return [];
      const ids = pulledIds.get(getCatalogDedupeKey(mode) ?? '');
      return !ids || ids.includes(mode.id) ? [] : { mode, keptId: ids.toSorted()[0]! };
    });
}

const paymentsOf = (realm: ObjectStore, modePaiementId: string) =>
  realm.all('PaiementTicket').where({ modePaiementId });

/**
 * To be called before `removeLocalModesSupersededByPull`, with the same modes. A register that has sold for years has
 * some 100,000 payments in cash: they move in small steps, while it sells. Nobody can pay by the new mode yet, but the
 * reports know it.
 */
export async function moveOldPayments(modes: Modes): Promise<void> {
  const realm = RealmService.getRealm();
  for (const { mode, keptId } of superseded(realm, modes)) {
    const oldest = paymentsOf(realm, mode.id).sortBy('date').limit(IN_A_STEP);
    for (let some = oldest.toArray(); some.length === IN_A_STEP; some = oldest.toArray()) {
      await writeSurely(() => {
        if (!realm.find('ModePaiement', keptId))
          realm.create('ModePaiement', { ...copyFields('ModePaiement', mode), id: keptId, actif: false });
        for (const paiement of some) paiement.modePaiementId = keptId;
      });
      await nextTurn();
    }
  }
}

/**
 * Makes room for the modes just pulled from the back office, before they are imported: a mode of the register's
 * own that is the same as a pulled one goes, and its payments move to the one that stays. Also give the modes that
 * the back office has and didn't send again: they aren't the register's own.
 */
export function removeLocalModesSupersededByPull(modes: Modes): void {
  writeWithin((realm) => {
    for (const { mode, keptId } of superseded(realm, modes)) {
      for (const paiement of paymentsOf(realm, mode.id).toArray()) paiement.modePaiementId = keptId;
      if (loadRealmConfig('quick_payment_mode_id') === mode.id)
        writeSetting(realm, 'quick_payment_mode_id', keptId);
      realm.delete(mode);
    }
  });
}
