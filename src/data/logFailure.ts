/** A failure of the work, or of the promise that it gives, is written to the console and passed on. */
export function logFailure<R>(message: string, work: () => R): R {
  const fail = (error: unknown): never => {
    console.error(message, error);
    throw error;
  };
  try {
    const answer = work();
    return answer instanceof Promise ? (answer.catch(fail) as R) : answer;
  } catch (error) {
    return fail(error);
  }
}
