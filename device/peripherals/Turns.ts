/** Whoever comes for the same thing waits until those before have done with it. */
export class Turns {
  readonly #last = new Map<string, Promise<void>>();

  isTaken(thing: string): boolean {
    return this.#last.has(thing);
  }

  take<R>(thing: string, work: () => Promise<R>): Promise<R> {
    const turn = (this.#last.get(thing) ?? Promise.resolve()).then(work);
    const over = turn
      .then(
        () => {},
        () => {},
      )
      .then(() => {
        if (this.#last.get(thing) === over) this.#last.delete(thing);
      });
    this.#last.set(thing, over);
    return turn;
  }
}
