/** Knows what is still under way, by what it concerns. */
export class UnderWay {
  readonly #all = new Map<string, Promise<void>>();

  add(id: string, work: Promise<unknown>): void {
    const all = Promise.allSettled([this.ended(id), work]).then(() => {
      if (this.#all.get(id) === all) this.#all.delete(id);
    });
    this.#all.set(id, all);
  }

  async allEnded(): Promise<void> {
    await Promise.all(this.#all.values());
  }

  /** Resolves when all of it has ended, well or not. */
  async ended(id: string): Promise<void> {
    await this.#all.get(id);
  }
}
