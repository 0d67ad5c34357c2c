/** A failure of the work is written to the console and passed on. */
export function logFailure<R>(message: string, work: () => R): R {
  try {
    return work();
  } catch (error) {
    console.error(message, error);
    throw error;
  }
}
