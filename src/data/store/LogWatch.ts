import type { DatabaseFile } from '../../platform/DatabaseFile';
import { LOG_AT_MOST, LOG_IN_ANY_CASE } from './largeFile';

/** So many milliseconds without a sale, and nobody is likely to wait for one. */
const QUIET = 60_000;
const DAY = 24 * 3600_000;

type State = Pick<Awaited<ReturnType<DatabaseFile['state']>>, 'log' | 'isRead'>;

/** Says when the log of a large file, which grows as long as the page fetches from that, is to be brought into it. */
export class LogWatch {
  /** So much couldn't be brought into the file the last time: another program was reading it. */
  #left = 0;
  /** When the page began to fetch from the file as it is now. */
  #heldSince = 0;

  /** The page begins to fetch from the file as it is now. */
  restart(): void {
    this.#heldSince = Date.now();
  }

  /** This much of the log is left after it was brought into the file. */
  left(log: number): void {
    this.#left = log;
  }

  /** Once it is long, or a day old, while nobody sells; if somebody always does, once it is twice as long. */
  isDue({ log, isRead }: State, lastWrite: number): boolean {
    const grown = log - this.#left;
    const isLong = grown > LOG_AT_MOST || (log > 0 && Date.now() - this.#heldSince > DAY);
    const isQuiet = !isRead && Date.now() - lastWrite >= QUIET;
    return (isLong && isQuiet) || grown > LOG_IN_ANY_CASE;
  }
}
