type More = {
  /** A code that callers tell failures apart by. */
  readonly resultCode?: string;
  /** The terminal had the request, and its answer was lost or unreadable: the card may have been charged. */
  readonly answerLost?: boolean;
};

/** An operation of a terminal that failed; the message is for the cashier. */
export class TpeError extends Error {
  override readonly name = 'TpeError';
  readonly resultCode: string | null;
  readonly answerLost: boolean;

  constructor(message: string, { resultCode, answerLost = false }: More = {}) {
    super(message);
    this.resultCode = resultCode ?? null;
    this.answerLost = answerLost;
  }
}
