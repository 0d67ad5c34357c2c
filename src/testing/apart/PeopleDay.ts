import { expect, vi } from 'vitest';
import { PlayedGuests } from './PlayedGuests';
import { PlayedHouse } from './PlayedHouse';
import type { PlayedRegister } from './PlayedRegister';
import { PlayedScreen } from './PlayedScreen';
import { asOftenAsPeople, offered, people } from './people';
import { pick } from './taps';

/** `goOn` does whatever the screen offers, by `x`. */
export type Step = readonly [name: string, who: number, x: number, y: number];

/** A day as it is told: "1 sit, 1 serve 2, 1 send, 2 cut" is what the first register does, then the second one. */
export const stepsOf = (day: string): Step[] =>
  day.split(',').map((step) => {
    const [who, name, y = 0] = step.trim().split(' ');
    return [name!, Number(who) - 1, 0, Number(y)];
  });

const TAP_MS = 400;
/** How somebody ends what is open, and leaves. */
const HOME = [
  'guestHasCard',
  'sayPaid',
  'nameTable',
  'giveAllBack',
  'agree',
  'hold',
  'back',
  'send',
  'leave',
];

/** People stand before the screens of all registers, and leave things open while others go on. */
export class PeopleDay {
  /** What was done, to be played again. */
  readonly #done: string[] = [];
  readonly #registers: readonly PlayedRegister[];
  readonly #house: PlayedHouse;
  readonly #guests = new PlayedGuests();
  readonly #ends: (() => void)[];

  private constructor(registers: readonly PlayedRegister[]) {
    this.#registers = registers;
    this.#house = new PlayedHouse(registers);
    this.#ends = [() => this.#house.end(), this.#house.shareTables()];
  }

  /** Fails with what was wrong, and the steps that led there. */
  static async play(registers: readonly PlayedRegister[], steps: readonly Step[]): Promise<void> {
    const day = new PeopleDay(registers);
    try {
      await day.#open();
      for (const step of steps) {
        await day.#take(step);
        day.#expectNoFault();
      }
      await day.#endAll();
    } catch (error) {
      (error as Error).message += `\nSTEPS='${day.#done.join(', ')}'`;
      throw error;
    } finally {
      await day.#close();
    }
  }

  async #open(): Promise<void> {
    for (const each of this.#registers) {
      each.guests = this.#guests;
      // The last one has a counter and no tables.
      each.screen = await PlayedScreen.open(each, each !== this.#registers.at(-1));
      this.#ends.push(this.#guests.follow(each));
    }
  }

  async #close(): Promise<void> {
    for (const end of this.#ends.splice(0)) end();
    for (const at of this.#registers) {
      // What still waits for a card or an answer would hold up the next day.
      for (let step = 0; step < 9 && at.own.cartOperation.isRunning(); step++) {
        const end = ['guestHasCard', 'sayPaid', 'back', 'agree'].find((name) => people[name]!.can(at));
        if (end) await people[end]!.act(at, 0);
        await at.screen.settled();
      }
      await at.screen.close();
    }
  }

  #expectNoFault(): void {
    expect(this.#guests.faults).toEqual([]);
  }

  async #take([name, who, x, y]: Step): Promise<void> {
    const at = this.#registers[who]!;
    if (name === 'cut' || name === 'link') {
      for (const other of this.#registers) this.#house[name](at, other);
      this.#done.push(`${who + 1} ${name}`);
      await this.#house.calmWithPeople();
      return;
    }
    const can = offered(at);
    const chosen = name === 'goOn' ? pick(asOftenAsPeople(can), x) : name;
    if (!chosen || !can.includes(chosen)) return;
    this.#done.push(`${who + 1} ${chosen} ${y}`);
    await this.#act(at, chosen, y);
  }

  async #act(at: PlayedRegister, name: string, y: number): Promise<void> {
    /** What can be given back: of the cart, or of orders that have nothing else. */
    const payments = () =>
      (name === 'giveBack'
        ? [at.own.paiementStore.getSnapshot()]
        : at.open.filter(({ lignes }) => lignes.length === 0)
      ).flatMap(({ paiements }) => paiements.map(({ id }) => id!));
    const isStored = (id: string) => at.realm.find('PaiementTicket', id) !== null;
    const before = payments();
    const stored = before.filter(isStored);
    await this.#house.tap(at, async () => {
      await people[name]!.act(at, y);
      await at.screen.settled();
      vi.advanceTimersByTime(TAP_MS);
      await at.screen.settled();
    });
    // What leaves the cart for its order waits there.
    const givenBack = before.filter(
      (id) => !payments().includes(id) && (stored.includes(id) || !isStored(id)),
    );
    if (name === 'giveBack' || name === 'giveAllBack') this.#guests.takeBack(givenBack);
    if (name === 'giveBack') this.#house.giveBack(at, givenBack);
    if (name === 'keepMoney') this.#guests.leaveMoney(before);
    this.#guests.look(at);
    await this.#house.calmWithPeople();
  }

  async #goHome(at: PlayedRegister): Promise<void> {
    let last: string | undefined;
    for (let step = 0; step < 30; step++) {
      const can = offered(at);
      // A part isn't left before its money is back.
      if (at.own.partEncaissee.get() && can.includes('giveBack')) {
        await this.#act(at, 'giveBack', 0);
        continue;
      }
      // Nobody leaves a guest whose card may have paid.
      if (at.own.hasDoubtfulPayment() && can.includes('pay')) {
        await this.#act(at, 'pay', 0);
        continue;
      }
      // Not every question can be agreed to any more.
      last = HOME.find((name) => can.includes(name) && (name !== 'agree' || last !== 'agree'));
      if (!last) break;
      await this.#act(at, last, 1);
    }
    this.#guests.leave(at);
  }

  /** All go home, hear the rest, and hold the same. */
  async #endAll(): Promise<void> {
    for (const each of this.#registers) await this.#goHome(each);
    this.#house.linkAll();
    await this.#house.calmWithPeople();
    for (const each of this.#registers) await this.#goHome(each);
    this.#expectNoFault();
    await this.#close();
    this.#house.expectAgreement();
    this.#guests.check(this.#registers[0]!);
    this.#expectNoFault();
  }
}
