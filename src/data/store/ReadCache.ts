/** What was read lately, by the number of the record; starts anew when it has grown too large. */
export class ReadCache<V> extends Map<number, V> {
  readonly #most: number;

  constructor(most: number) {
    super();
    this.#most = most;
  }

  override set(n: number, value: V): this {
    if (this.size >= this.#most) this.clear();
    return super.set(n, value);
  }
}
