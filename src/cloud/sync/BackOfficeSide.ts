import type { BoSyncTier } from '../client/deviceState';

/** How the back office stands to this register's catalogue. */
export type BackOfficeSide = { readonly tier: BoSyncTier; readonly virgin: boolean; isLocked: boolean };

/** What becomes of a row that a pull doesn't list, and of which the back office did or didn't know before. */
export type Unlisted = (key: string, wasThere: boolean) => 'stays' | 'goes';

/** Whether it takes what is changed here. */
export const takesChanges = ({ tier, isLocked }: BackOfficeSide) => tier !== 'none' && !isLocked;
