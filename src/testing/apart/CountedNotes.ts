/** By its id, how much of a payment is cash, and whether its sale was cancelled: the guest has it back. */
export type Money = Readonly<Record<string, readonly [cash: number, isBack: boolean]>>;

/** Somebody who sees each note change hands at each register, and knows nothing of cash sessions. */
export class CountedNotes {
  /** Who has taken a payment, and what it was when it was last seen. */
  readonly #taken = new Map<string, readonly [at: string, cash: number]>();
  readonly #handed = new Map<string, number>();
  /** The payments that an order gave back; where somebody sold it meanwhile, they stand on that sale. */
  readonly givenBack = new Set<string>();

  /** What an operator has done at a register, by what that register knew before and knows now. */
  see(at: string, before: Money, now: Money): void {
    let handed = this.#handed.get(at) ?? 0;
    for (const id of new Set([...Object.keys(before), ...Object.keys(now)])) {
      const [was, is] = [before[id], now[id]];
      const [cash] = (is ?? was)!;
      if (!was && !this.#taken.has(id)) this.#taken.set(id, [at, cash]);
      if (was && !is) {
        handed -= cash;
        this.givenBack.add(id);
      }
      if (was && is && was[1] !== is[1]) handed += is[1] ? -cash : cash;
    }
    this.#handed.set(at, handed);
  }

  /** What lies in a register's drawer, now that all agree on what each payment was. */
  in(at: string, agreed: Money): number {
    let sum = this.#handed.get(at) ?? 0;
    for (const [id, [by, cash]] of this.#taken) if (by === at) sum += agreed[id]?.[0] ?? cash;
    return Math.round(sum * 100) / 100;
  }
}
