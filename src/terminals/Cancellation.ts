/** The cashier's cancel, heard by whatever a payment waits for at that moment. */
export class Cancellation {
  readonly #reason: () => Error;
  #next = new AbortController();

  constructor(reason: () => Error) {
    this.#reason = reason;
  }

  get next(): AbortSignal {
    return this.#next.signal;
  }

  cancel(): void {
    const cancelled = this.#next;
    this.#next = new AbortController();
    cancelled.abort(this.#reason());
  }
}
