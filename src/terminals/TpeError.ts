type More = {
  /** A code that callers tell failures apart by. */
  readonly resultCode?: string;
  /** The terminal had the request, and its answer was lost or unreadable: the card may have been charged. */
  readonly answerLost?: boolean;
  /** The terminal isn't reached, or says nothing, and has no payment. The message is for its journal. */
  readonly isSilent?: boolean;
  /** The request went out, and then the terminal said nothing or its line broke. */
  readonly isUnanswered?: boolean;
  /** Nothing was asked, as an earlier payment needs a look first. */
  readonly isEarlier?: boolean;
};

/** An operation of a terminal that failed; the message is for the cashier unless the terminal is silent. */
export class TpeError extends Error {
  override readonly name = 'TpeError';
  readonly resultCode: string | null;
  readonly answerLost: boolean;
  readonly isSilent: boolean;
  readonly isUnanswered: boolean;
  readonly isEarlier: boolean;

  constructor(message: string, more: More = {}) {
    super(message);
    this.resultCode = more.resultCode ?? null;
    this.answerLost = more.answerLost ?? false;
    this.isSilent = more.isSilent ?? false;
    this.isUnanswered = more.isUnanswered ?? false;
    this.isEarlier = more.isEarlier ?? false;
  }
}
