import { wait } from '../platform/time/wait';

/** For long work: to be awaited after each step, it lets everybody else run once the slice has taken its time. */
export function pauseWhenDue(budgetMs = 12): () => Promise<void> {
  let start = Date.now();
  return async () => {
    if (Date.now() - start < budgetMs) return;
    // What waits for the page's one thread runs before a zero timer fires.
    await wait(0);
    start = Date.now();
  };
}
