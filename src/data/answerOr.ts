/** A failure of the work is written to the console, and the answer is `otherwise`. */
export function answerOr<R>(otherwise: R, message: string, work: () => R): R {
  try {
    return work();
  } catch (error) {
    console.error(message, error);
    return otherwise;
  }
}
