import type { BoSyncTier } from '../client/deviceState';

/** How the back office stands to this register's catalogue. */
export type BackOfficeSide = { readonly tier: BoSyncTier; readonly virgin: boolean; isLocked: boolean };

/** What becomes of a row that a pull doesn't list. */
export type Unlisted = (
  key: string,
  house: {
    /** The back office had the row before. */
    readonly had: boolean;
    readonly hasRooms: boolean;
  },
) => 'stays' | 'goes';

/** Whether it takes what is changed here. */
export const takesChanges = ({ tier, isLocked }: BackOfficeSide) => tier !== 'none' && !isLocked;
