import { inTime } from '../platform/time/inTime';

const MOST_MS = 30_000;

/** A print that hangs keeps the next one waiting only so long; its own work goes on to its end. */
export async function plafonner(job: () => Promise<unknown>, most = MOST_MS): Promise<void> {
  await inTime(most, 'Impression abandonnée : délai dépassé', job);
}
