/**
 * By its id, how much of a payment is cash, whether its sale was cancelled, so that the guest has it back, and the cash
 * session that it belongs to.
 */
export type Money = Readonly<
  Record<string, readonly [cash: number, isBack: boolean, session: string | null]>
>;

/** Somebody who sees each note change hands at each register. */
export class CountedNotes {
  /** Who has taken a payment, and what it was when it was last seen. */
  readonly #taken = new Map<string, readonly [at: string, cash: number]>();
  /** Payments that another register took once more, after they had gone back. */
  readonly #takenAnew = new Set<string>();
  readonly #handed = new Map<string, number>();
  /** Whose cash sessions they are. */
  readonly #sessions = new Map<string | null, string>();
  /** The payments that an order gave back; where somebody sold it meanwhile, they stand on that sale. */
  readonly givenBack = new Set<string>();

  /** Who gave a payment back out of an open cart: another register may sell its order before that is stored. */
  readonly #outOfCart = new Map<string, string>();

  giveBack(at: string, ids: readonly string[]): void {
    for (const id of ids) this.#outOfCart.set(id, at);
  }

  /** What an operator has done at a register, by what that register knew before and knows now. */
  see(at: string, before: Money, now: Money): void {
    for (const id of new Set([...Object.keys(before), ...Object.keys(now)])) {
      const [was, is] = [before[id], now[id]];
      const [cash, , session] = (is ?? was)!;
      if (!was && !this.#taken.has(id)) {
        this.#taken.set(id, [at, cash]);
        this.#sessions.set(session, at);
      }
      if (was && !is) {
        this.#hand(at, -cash);
        this.givenBack.add(id);
      }
      if (!was || !is || was[1] === is[1]) continue;
      if (was[2] === session) this.#hand(at, is[1] ? -cash : cash);
      else {
        // The other one keeps what it had taken, and has given back.
        this.#hand(this.#sessions.get(was[2])!, cash);
        this.#sessions.set(session, at);
        this.#takenAnew.add(id);
      }
    }
  }

  #hand(at: string, cash: number): void {
    this.#handed.set(at, (this.#handed.get(at) ?? 0) + cash);
  }

  /** What lies in a register's drawer, now that all agree on what each payment was. */
  in(at: string, agreed: Money): number {
    let sum = this.#handed.get(at) ?? 0;
    for (const [id, [by, taken]] of this.#taken) {
      const [cash, , session] = agreed[id] ?? [taken];
      const has = this.#takenAnew.has(id) && session ? this.#sessions.get(session) : by;
      if (has === at) sum += cash;
    }
    for (const [id, by] of this.#outOfCart)
      if (by === at && !this.givenBack.has(id)) sum -= agreed[id]?.[0] ?? 0;
    return Math.round(sum * 100) / 100;
  }
}
