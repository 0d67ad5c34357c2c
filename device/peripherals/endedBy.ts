import type { Holdings } from '../Holdings';

/** Runs the work until it is done, `milliseconds` are over or the page has gone. `release` comes last in any case. */
export async function endedBy<R>(
  holdings: Holdings,
  milliseconds: number,
  work: (signal: AbortSignal) => Promise<R>,
  release: (isDone: boolean) => Promise<void>,
): Promise<R> {
  const end = new AbortController();
  const ended = new Promise<never>((_, reject) => {
    end.signal.addEventListener('abort', () => reject(end.signal.reason));
  });
  const timer = setTimeout(() => end.abort(new Error('The other side takes no more bytes')), milliseconds);
  let isReleased = () => {};
  const released = new Promise<void>((resolve) => {
    isReleased = resolve;
  });
  const forget = holdings.hold(() => {
    end.abort(new Error('The page is gone'));
    return released;
  });
  let isDone = false;
  try {
    const answer = await Promise.race([ended, work(end.signal)]);
    isDone = true;
    return answer;
  } finally {
    clearTimeout(timer);
    await release(isDone).finally(isReleased);
    void forget();
  }
}
