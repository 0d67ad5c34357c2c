import { UnderWay } from './UnderWay';

/**
 * The slips that wait or are being printed, by their ticket. Whoever merges, moves or splits a ticket waits for them
 * first: only then does the ticket tell what the kitchen knows of it.
 */
export const slipsUnderWay = new UnderWay();
