const failures = new WeakMap<object, unknown>();

/**
 * Computes a report. When that fails, the answer is an empty one of the same shape, and the failure is noted with it:
 * nobody need take it for a day without sales.
 */
export async function resultOrEmpty<R extends object>(
  message: string,
  empty: () => R,
  compute: () => Promise<R>,
): Promise<R> {
  try {
    return await compute();
  } catch (error) {
    // Nobody is told of what nobody wants any more.
    if ((error as Error).name !== 'AbortError') console.error(message, error);
    const result = empty();
    failures.set(result, error);
    return result;
  }
}

/** Passes a result on; throws what failed when it is only an empty one. */
export function requireResult<R extends object>(result: R): R {
  if (failures.has(result)) throw failures.get(result);
  return result;
}
