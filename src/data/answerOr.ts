/** A failure of the work, or of the promise that it gives, is written to the console, and the answer is `otherwise`. */
export function answerOr<R>(otherwise: R, message: string, work: () => Promise<R>): Promise<R>;
export function answerOr<R>(otherwise: R, message: string, work: () => R): R;
export function answerOr<R>(otherwise: R, message: string, work: () => R | Promise<R>): R | Promise<R> {
  const fail = (error: unknown) => {
    console.error(message, error);
    return otherwise;
  };
  try {
    const answer = work();
    return answer instanceof Promise ? answer.catch(fail) : answer;
  } catch (error) {
    return fail(error);
  }
}
