import { loadRealmConfig } from '../../data/loadRealmConfig';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { writeSetting } from '../../data/writeSetting';
import type { Wipes } from './BoWipeApi';
import { toEpoch } from './BoWipeEpochs';

export const CONFIG_KEYS = {
  SALES_APPLIED: 'bo_wipe_sales_epoch_applied',
  FULL_APPLIED: 'bo_wipe_full_epoch_applied',
  TARGET: 'bo_wipe_target',
  ACK_PENDING: 'bo_wipe_ack_pending',
} as const;
const { SALES_APPLIED, FULL_APPLIED, TARGET, ACK_PENDING } = CONFIG_KEYS;

/** What the register knows of the wipes that were ordered. All of it is in the database, and changes with its data. */
export const wipeState = {
  applied: (): Wipes => ({
    sales: toEpoch(loadRealmConfig(SALES_APPLIED)),
    full: toEpoch(loadRealmConfig(FULL_APPLIED)),
  }),

  /** The order that waits to be carried out. */
  pending(): Wipes | null {
    try {
      const { sales, full } = JSON.parse(loadRealmConfig(TARGET) || '{}');
      const target = { sales: toEpoch(sales), full: toEpoch(full) };
      return isAhead(target, wipeState.applied()) ? target : null;
    } catch {
      return null;
    }
  },

  isAckPending: () => loadRealmConfig(ACK_PENDING) === '1',

  /** A register that never wiped anything has nothing of what was ordered before it came. */
  isNew: () => [SALES_APPLIED, FULL_APPLIED].some((key) => loadRealmConfig(key) === null),

  /** The following run inside the caller's write transaction. */
  takeOver(realm: ObjectStore, { sales, full }: Wipes): void {
    if (loadRealmConfig(SALES_APPLIED) === null) writeSetting(realm, SALES_APPLIED, String(sales));
    if (loadRealmConfig(FULL_APPLIED) === null) writeSetting(realm, FULL_APPLIED, String(full));
  },

  order: (realm: ObjectStore, target: Wipes) => writeSetting(realm, TARGET, JSON.stringify(target)),

  noteApplied(realm: ObjectStore, { sales, full }: Wipes): void {
    const before = wipeState.applied();
    writeSetting(realm, SALES_APPLIED, String(Math.max(sales, before.sales)));
    writeSetting(realm, FULL_APPLIED, String(Math.max(full, before.full)));
    writeSetting(realm, ACK_PENDING, '1');
    writeSetting(realm, TARGET, '');
  },

  noteAcknowledged: (realm: ObjectStore) => writeSetting(realm, ACK_PENDING, '0'),
};

export const isAhead = (some: Wipes, others: Wipes) => some.sales > others.sales || some.full > others.full;
