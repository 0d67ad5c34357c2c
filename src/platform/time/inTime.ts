import { untilAborted } from './untilAborted';

/**
 * The work's outcome, or a failure with this message when it takes longer. The signal tells the work that its time is
 * over; what doesn't listen to it goes on unheard.
 */
export async function inTime<R>(
  milliseconds: number,
  late: string,
  work: (end: AbortSignal) => Promise<R>,
): Promise<R> {
  const end = new AbortController();
  const timer = setTimeout(() => end.abort(new Error(late)), milliseconds);
  try {
    return await untilAborted(end.signal, work(end.signal));
  } finally {
    clearTimeout(timer);
  }
}
