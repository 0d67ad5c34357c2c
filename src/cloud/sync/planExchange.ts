import type { CatalogMaps } from '../client/catalogMaps';
import type { BoSyncTier } from '../client/deviceState';
import type { SeedingRecord } from '../seeding/seedingRecord';
import type { PullOrder } from './planPull';

/** How the register's catalogue and the back office's stand to each other when a sync begins. */
export type Situation = {
  readonly tier: BoSyncTier;
  /** False when the back office refuses to speak of its catalogue. */
  readonly isTold: boolean;
  /** It has none yet. */
  readonly virgin: boolean;
  /** It takes no changes any more. */
  readonly isLocked: boolean;
  /** Which catalogue is taking the other's place. */
  readonly seeding: Pick<SeedingRecord, 'mode' | 'userChoice'> | null;
  /** Which one that is hasn't been decided yet. */
  readonly isUndecided: boolean;
  /** The last sync broke off. */
  readonly isBroken: boolean;
  /** This register has seen the house's catalogue. */
  readonly knowsHouse: boolean;
};

export type Wanted = {
  /** Sends unchanged rows, too. */
  readonly forceFullPush?: boolean;
  /** Fetches the whole catalogue, as if for the first time. */
  readonly forceFullCatalogPull?: boolean;
};

/** The steps of a sync, in their order. */
type ExchangePlan = {
  /** What was known of both sides and doesn't count any more. */
  readonly forgotten: Partial<CatalogMaps> | null;
  readonly catchUp: PullOrder | null;
  readonly sends: 'nothing' | 'changes' | 'everything';
  readonly pull: PullOrder;
};

export function planExchange(
  { tier, isTold, virgin, isLocked, seeding, isUndecided, isBroken, knowsHouse }: Situation,
  { forceFullPush = false, forceFullCatalogPull = false }: Wanted,
): ExchangePlan {
  const changesHere = isLocked ? 'giveWay' : tier === 'none' ? 'stay' : 'goOut';
  const listening: PullOrder = { isWhole: false, changesHere, unlisted: 'stay', isMaster: false };

  if (seeding?.mode === 'adopt_bo' && !virgin) {
    // A register that was restored still has its own printers.
    const unlisted = seeding.userChoice ? 'giveWay' : 'giveWayButDevices';
    const pull = { ...listening, isWhole: true, unlisted } as const;
    return { forgotten: { versions: {} }, catchUp: null, sends: 'nothing', pull };
  }
  // A whole fetch doesn't name what was deleted there, and nobody knows what arrived of a push that broke off.
  const isBehind = (forceFullCatalogPull && knowsHouse) || (isBroken && !isLocked);
  return {
    forgotten: virgin ? { versions: {}, fingerprints: {} } : null,
    catchUp: isBehind && !virgin ? listening : null,
    sends: changesHere !== 'goOut' ? 'nothing' : virgin || forceFullPush ? 'everything' : 'changes',
    pull: {
      ...listening,
      isWhole: forceFullCatalogPull,
      unlisted: isTold && !virgin ? 'mirror' : 'stay',
      isMaster: isLocked && !isUndecided,
    },
  };
}
