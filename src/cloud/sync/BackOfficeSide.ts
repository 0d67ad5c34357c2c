import type { BoSyncTier } from '../client/deviceState';

/** How the back office stands to this register's catalogue. */
export type BackOfficeSide = { readonly tier: BoSyncTier; readonly virgin: boolean; isLocked: boolean };

/** Whether it takes what is changed here. */
export const takesChanges = ({ tier, isLocked }: BackOfficeSide) => tier !== 'none' && !isLocked;
