/** What was read lately, by the number of the record; starts anew when it has grown too large. */
export class ReadCache<V> extends Map<number, V> {
  constructor(private readonly most: number) {
    super();
  }

  override set(n: number, value: V): this {
    if (this.size >= this.most) this.clear();
    return super.set(n, value);
  }
}
