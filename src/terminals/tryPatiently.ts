import { untilAborted } from '../platform/time/untilAborted';
import { wait } from '../platform/time/wait';

type Trying = {
  readonly attempts: number;
  /** Milliseconds before the second attempt; each further one waits that much longer. */
  readonly pause: number;
  /** Ends everything with its reason, whatever is being waited for. */
  readonly ended: AbortSignal;
  /** Each step is to be wrapped, so that an attempt that was ended doesn't go on under the next one. */
  attempt(step: <R>(work: Promise<R>) => Promise<R>, number: number): Promise<void>;
  /** Hears of each failure, and how long the next attempt waits; null after the last one. */
  onFailure(error: unknown, number: number, pause: number | null): void | Promise<void>;
};

/** True as soon as an attempt succeeds, false once all have failed. */
export async function tryPatiently({ attempts, pause, ended, ...trying }: Trying): Promise<boolean> {
  for (let number = 1; ; number++) {
    try {
      await trying.attempt((work) => untilAborted(ended, work), number);
      return true;
    } catch (error) {
      ended.throwIfAborted();
      const next = number < attempts ? pause * number : null;
      await trying.onFailure(error, number, next);
      if (next === null) return false;
      await untilAborted(ended, wait(next));
    }
  }
}
