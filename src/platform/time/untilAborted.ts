/** The work's outcome, or the signal's reason as a failure as soon as it is aborted. The work itself goes on. */
export async function untilAborted<R>(signal: AbortSignal, work: Promise<R>): Promise<R> {
  work.catch(() => {});
  let stopListening = () => {};
  const cancelled = new Promise<never>((_, reject) => {
    const end = () => reject(signal.reason);
    signal.addEventListener('abort', end);
    stopListening = () => signal.removeEventListener('abort', end);
  });
  try {
    signal.throwIfAborted();
    const outcome = await Promise.race([cancelled, work]);
    signal.throwIfAborted();
    return outcome;
  } finally {
    stopListening();
  }
}
