const MOST = 20_000;

/** What was read lately, by the number of the record; starts anew when it has grown too large. */
export class ReadCache<V> extends Map<number, V> {
  override set(n: number, value: V): this {
    if (this.size >= MOST) this.clear();
    return super.set(n, value);
  }
}
