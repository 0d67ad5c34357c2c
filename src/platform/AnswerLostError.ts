/** The device was asked and nobody heard its answer: what was asked may have been done or not. */
export class AnswerLostError extends Error {
  override readonly name = 'AnswerLostError';
}
