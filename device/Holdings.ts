/** What a page holds open on the machine: sockets, ports, requests. All of it ends with the page. */
export class Holdings {
  readonly #ends = new Set<() => unknown>();

  /** Answers the function that ends the thing before the page does. */
  hold(end: () => unknown): () => Promise<void> {
    this.#ends.add(end);
    return async () => {
      if (this.#ends.delete(end)) await end();
    };
  }

  async endAll(): Promise<void> {
    const ends = [...this.#ends];
    this.#ends.clear();
    await Promise.allSettled(ends.map(async (end) => end()));
  }
}
