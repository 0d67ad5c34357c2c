import { expect } from 'vitest';
import { CountedDishes } from './CountedDishes';
import { CountedNotes } from './CountedNotes';
import { expectedCash, moneyOf } from './moneyOf';
import type { PlayedRegister } from './PlayedRegister';

type Letter = {
  /** What it tells of; `TABLE` if it says who works on which table. */
  readonly type: string;
  /** The data as it crosses the network. */
  readonly text: string;
  /** Not part of what a new link brings. */
  readonly isLive: boolean;
  readonly from: PlayedRegister;
  readonly to: PlayedRegister;
};

const lookAt = (at: PlayedRegister) => ({
  due: at.due(),
  taken: at.taken(),
  billed: at.billed(at.bills),
  money: moneyOf(at.realm),
});
type Look = ReturnType<typeof lookAt>;

const linkOf = (a: PlayedRegister, b: PlayedRegister) => [a.code, b.code].sort().join('-');

/** Notes what has changed. */
function follow(noted: Set<string>, before: ReadonlySet<string>, now: ReadonlySet<string>): void {
  for (const each of before) if (!now.has(each)) noted.delete(each);
  for (const each of now) if (!before.has(each)) noted.add(each);
}

/** The network between registers, and a witness who sees every tap. */
export class PlayedHouse {
  readonly #registers: readonly PlayedRegister[];
  readonly #links = new Set<string>();
  readonly #ends: (() => void)[];
  #onTheWay: Letter[] = [];
  /** Every frame ever written: it may come late, or again. */
  readonly #written: Letter[] = [];
  /** Which dish is due on which order, whatever each register knows. */
  readonly #due = new Set<string>();
  /** What was sold, and what money was taken for. */
  readonly #taken = new Set<string>();
  readonly #dishes = new CountedDishes();
  readonly #notes = new CountedNotes();

  constructor(registers: readonly PlayedRegister[]) {
    this.#registers = registers;
    for (const each of registers) each.forget();
    this.#ends = registers.map((each) =>
      each.own.onTellOthers(({ type, data }) => {
        for (const other of registers) if (other !== each) this.#send(type, data, true, each, other);
      }),
    );
    this.linkAll();
  }

  end(): void {
    for (const end of this.#ends) end();
  }

  /** An operator does something. The witness notes what changed at this register. */
  async tap(at: PlayedRegister, action: () => unknown): Promise<void> {
    const before = lookAt(at);
    await action();
    this.#note(at, before);
  }

  /** The guest has these payments back, which the cart alone knows. */
  giveBack({ code }: PlayedRegister, ids: readonly string[]): void {
    this.#notes.giveBack(String(code), ids);
  }

  link(a: PlayedRegister, b: PlayedRegister): void {
    if (a === b || this.#links.has(linkOf(a, b))) return;
    this.#links.add(linkOf(a, b));
    for (const [from, to] of [
      [a, b],
      [b, a],
    ] as const) {
      from.tables?.announceOwnLocks((frame) => this.#tellTable(frame, from, to));
      this.#catchUp(from, to);
    }
  }

  linkAll(): void {
    for (const a of this.#registers) for (const b of this.#registers) this.link(a, b);
  }

  /** What is on its way is lost. */
  cut(a: PlayedRegister, b: PlayedRegister): void {
    this.#links.delete(linkOf(a, b));
    this.#onTheWay = this.#onTheWay.filter(({ from, to }) => linkOf(from, to) !== linkOf(a, b));
    a.tables?.dropLocksOf(String(b.code));
    b.tables?.dropLocksOf(String(a.code));
  }

  /** The frames of one link arrive in their order. */
  deliver(from: PlayedRegister, to: PlayedRegister, most: number): void {
    for (let count = 0; count < most; count++) {
      const next = this.#onTheWay.findIndex((letter) => letter.from === from && letter.to === to);
      if (next < 0) return;
      this.#receive(this.#onTheWay.splice(next, 1)[0]!);
    }
  }

  deliverAgain(which: number): void {
    const letter = this.#written[which % this.#written.length];
    if (letter) this.#receive(letter);
  }

  /** Like `calm`, with somebody before each register. What the screens do about a frame is noted like a tap. */
  async calmWithPeople(): Promise<void> {
    for (let frames = 0; frames < 600; frames++) {
      if (this.#onTheWay.length === 0) for (const each of this.#registers) each.own.tellWaiting();
      const letter = this.#onTheWay.shift();
      if (!letter) return;
      await this.#receiveBeforePeople(letter);
    }
    throw new Error('They never fall silent');
  }

  /** From now on all know who works on which table. Returns the function that ends it. */
  shareTables(): () => void {
    for (const each of this.#registers)
      each.shareTables((frame) => {
        const others = this.#registers.filter((other) => other !== each);
        return others.map((other) => this.#tellTable(frame, each, other)).includes(true);
      });
    return () => {
      for (const each of this.#registers) each.keepTables();
    };
  }

  calm(): void {
    for (let frames = 0; frames < 600; frames++) {
      if (this.#onTheWay.length === 0) for (const each of this.#registers) each.own.tellWaiting();
      const letter = this.#onTheWay.shift();
      if (!letter) return;
      this.#receive(letter);
    }
    throw new Error('They never fall silent');
  }

  /** Linked again, all hold the same, and what was tapped. */
  expectAgreement(): void {
    this.linkAll();
    this.calm();
    const [one, ...others] = this.#registers;
    for (const each of others) expect(each.holds()).toEqual(one!.holds());
    const isGivenBack = (each: string) => this.#notes.givenBack.has(each.split(' ')[0]!);
    const isSure = (each: string) => !isGivenBack(each);
    const taken = [...one!.taken()];
    expect(taken.filter(isSure).sort()).toEqual([...this.#taken].filter(isSure).sort());
    // Another register may have sold its order; from an open one it is gone.
    expect(taken.filter((each) => isGivenBack(each) && each.endsWith(' for 0'))).toEqual([]);
    expect([...one!.due()].filter((each) => !this.#due.has(each))).toEqual([]);
    expect(this.#dishes.faults(one!)).toEqual([]);
    const numbers = one!.sales.map(({ numero }) => numero);
    expect(new Set(numbers).size).toBe(numbers.length);
    const agreed = moneyOf(one!.realm);
    for (const { code, realm } of this.#registers)
      expect(`${code}: ${expectedCash(realm)}`).toBe(`${code}: ${this.#notes.in(String(code), agreed)}`);
  }

  #catchUp(from: PlayedRegister, to: PlayedRegister): void {
    const { TicketService, correctedSales, endedOrders } = from.own;
    const sales = [...from.sales.map(({ id }) => id), ...correctedSales()];
    for (const id of [...sales, ...from.open.map((order) => order.id)])
      this.#send('TICKET_UPDATED', TicketService._serializeTicketForSync(id), false, from, to);
    for (const ended of endedOrders()) this.#send('TICKET_DELETED', ended, true, from, to);
  }

  #send(type: string, data: unknown, isLive: boolean, from: PlayedRegister, to: PlayedRegister): void {
    const letter = { type, text: JSON.stringify(data), isLive, from, to };
    this.#written.push(letter);
    if (this.#links.has(linkOf(from, to))) this.#onTheWay.push(letter);
  }

  #tellTable(frame: object, from: PlayedRegister, to: PlayedRegister): boolean {
    const isLinked = this.#links.has(linkOf(from, to));
    if (isLinked) this.#onTheWay.push({ type: 'TABLE', text: JSON.stringify(frame), isLive: true, from, to });
    return isLinked;
  }

  /** `then` sees the register before anything there hears of the frame. */
  #receive({ type, text, isLive, to }: Letter, then = (): void => {}): void {
    const { realm, own } = to;
    if (type === 'TABLE') {
      then();
      to.hearOfTable(JSON.parse(text));
      return;
    }
    const options = { timestampOrigine: isLive ? Date.now() : null };
    realm.write(() => {
      own.MultiCaisseEventApplier.applyEvent(realm, type, JSON.parse(text), options);
      then();
    });
  }

  async #receiveBeforePeople(letter: Letter): Promise<void> {
    let heard: Look | undefined;
    this.#receive(letter, () => {
      heard = lookAt(letter.to);
    });
    await letter.to.screen.settled();
    this.#note(letter.to, heard!);
    letter.to.guests.look(letter.to);
  }

  #note(at: PlayedRegister, before: Look): void {
    const after = lookAt(at);
    this.#notes.see(String(at.code), before.money, after.money);
    this.#dishes.see(before.billed, after.billed);
    follow(this.#due, before.due, after.due);
    follow(this.#taken, before.taken, after.taken);
  }
}
