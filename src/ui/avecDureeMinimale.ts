import { wait } from '../platform/time/wait';

/** Does something, and ends no sooner than this: a busy button that only flashes tells nobody anything. */
export async function avecDureeMinimale<V>(action: () => V | Promise<V>, minimum = 600): Promise<V> {
  const seen = wait(minimum);
  try {
    return await action();
  } finally {
    await seen;
  }
}
