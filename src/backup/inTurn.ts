import { createQueue } from '../platform/createQueue';

/** Backups and restores run one after the other: none may read what another one is about to replace. */
export const inTurn = createQueue();
