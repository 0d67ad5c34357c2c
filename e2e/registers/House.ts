/*
 * Forks registers as child processes, puts orders to them over IPC, and checks that after cuts and
 * kills they agree and have lost nothing. A tap made through `House` brings back what that
 * register held before and after it, and `Witness` builds its own account from these pictures.
 * `settle` first compares the registers with one another, and only when they are linked, equal and
 * quiet does it hold them against that account. A register has to be started before it is asked;
 * until then, and after a kill, it answers null.
 */
import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { CountedNotes } from '../../src/testing/apart/CountedNotes';
import type { Held, Played, Tap } from './operator';
import type { Order } from './register';

/**
 * Goes to each register as TIMER_SPEED and shortens the wait in `settle` to match: 2000 / 10 + 200
 * is 400 milliseconds.
 */
const SPEED = 10;

type Answer = { readonly id: number; readonly answer?: unknown; readonly failure?: string };

/** A register in a process of its own, with its own database, address and clock. */
export class RunningRegister {
  #process: ChildProcess | undefined;
  /**
   * Runs on over restarts, so an id is never used twice for one register.
   */
  #asked = 0;
  readonly #clockMinutes: number;
  readonly #neighbourhood: string;
  readonly #version: string;

  constructor(
    readonly dataFolder: string,
    readonly address: string,
    clockMinutes: number,
    neighbourhood = '',
    /** The folder of the program that it runs. */
    version = join(import.meta.dirname, '../..'),
  ) {
    this.#clockMinutes = clockMinutes;
    this.#neighbourhood = neighbourhood;
    this.#version = version;
  }

  async start(): Promise<void> {
    const program = join(this.#version, 'e2e/registers/register.ts');
    const running = fork(program, [this.dataFolder, this.address, this.#neighbourhood], {
      cwd: this.#version,
      execArgv: ['--import', 'tsx'],
      env: { ...process.env, CLOCK_MINUTES: String(this.#clockMinutes), TIMER_SPEED: String(SPEED) },
      stdio: [
        'ignore',
        process.env.REGISTERS_TALK ? 2 : 'ignore',
        process.env.REGISTERS_TALK ? 2 : 'ignore',
        'ipc',
      ],
    });
    // Turns an exit before the first message into an error. Once that message has come the race is
    // decided, and the rejection at the process's later end changes nothing.
    const died = once(running, 'exit').then(() => {
      throw new Error(`The register at ${this.address} did not start`);
    });
    await Promise.race([once(running, 'message'), died]);
    died.catch(() => {});
    // Set only after the first message, so nothing is asked of a register that is still starting.
    this.#process = running;
  }

  /** Null when the register was killed over it. */
  async ask<A>(order: Order): Promise<A | null> {
    const running = this.#process;
    if (!running?.connected) return null;
    const id = ++this.#asked;
    // Several questions may be open at once. Each one hears every message, takes the one with its
    // own id, and removes both its listeners when it is settled.
    return new Promise((resolve, reject) => {
      const stop = () => running.off('message', hear).off('exit', end);
      const end = () => {
        stop();
        resolve(null);
      };
      const hear = (message: Answer) => {
        if (message.id !== id) return;
        stop();
        if (message.failure) reject(new Error(`At ${this.address}: ${message.failure}`));
        else resolve(message.answer as A);
      };
      running.on('message', hear).on('exit', end);
      // The empty callback takes the error of a channel that closes at this moment; the exit then
      // answers the question with null.
      running.send({ id, order }, () => {});
    });
  }

  /** As a power cut would. */
  async kill(): Promise<void> {
    const running = this.#process;
    // Forgotten before the wait, so whoever asks meanwhile gets null at once.
    this.#process = undefined;
    // A process that has already ended sends no second `exit`, and waiting for one would never
    // finish.
    if (!running || running.exitCode !== null || running.signalCode !== null) return;
    running.kill('SIGKILL');
    await once(running, 'exit');
  }
}

type Plates = ReadonlyMap<string, number>;

/** By dish, on which bills it stands and how often. */
function byDish({ plates }: Held): Map<string, Plates> {
  const dishes = new Map<string, Map<string, number>>();
  for (const [key, quantity] of Object.entries(plates)) {
    // A key is the dish and the bill with a space between: `a 1` with 2 and `a 2` with 1 become,
    // for dish `a`, 2 on bill 1 and 1 on bill 2.
    const [dish, bill] = key.split(' ') as [string, string];
    dishes.set(dish, (dishes.get(dish) ?? new Map()).set(bill, quantity));
  }
  return dishes;
}

const sum = (plates: Plates = new Map()) => [...plates.values()].reduce((all, each) => all + each, 0);
/**
 * Sorted, so that the same plates give the same text in whatever order they were entered.
 */
const text = (plates: Plates = new Map()) => JSON.stringify([...plates].sort());

/** Notes what operators did, each at one register, whatever the others knew of it. */
export class Witness {
  readonly #ordered = new Map<string, number>();
  /** Every tap that changed where a dish stands. */
  readonly #history = new Map<string, string[]>();
  readonly #paid = new Set<string>();
  /** Where each dish has stood, by the taps that concerned it. */
  readonly #places = new Map<string, string[]>();
  /** Moved or sold by somebody who didn't know that another one had done so. */
  readonly #movedApart = new Set<string>();
  /** Two may have taken off the same plate, or one that was sold elsewhere. */
  readonly #takenOff = new Set<string>();
  readonly notes = new CountedNotes();

  /** Others' changes arrive while somebody taps: only what was ordered here counts as ordered. */
  note(before: Held, after: Held, ordered: string | null, takenOff: string | null, by = ''): void {
    const [were, are] = [byDish(before), byDish(after)];
    // Goes through the dishes that stand somewhere afterwards. One that has left every bill isn't
    // met here, which is why a plate taken off is counted separately below.
    for (const [dish, plates] of are) {
      const former = were.get(dish);
      if (text(former) === text(plates)) continue;
      this.#history.set(dish, [
        ...(this.#history.get(dish) ?? []),
        `${by}: ${text(former)} -> ${text(plates)}`,
      ]);
      if (dish === ordered) this.#ordered.set(dish, sum(plates));
      // If a dish was noted at A and then at B, a tap that moves it from A to C comes from a
      // register that hadn't heard of B. Both cases let `faults` be more lenient with this dish.
      const places = this.#places.get(dish) ?? [];
      // Back where it was, a dish doesn't show who knows of its ways.
      if (former && (text(former) !== places.at(-1) || places.includes(text(plates))))
        this.#movedApart.add(dish);
      this.#places.set(dish, [...places, text(plates)]);
    }
    if (takenOff) {
      this.#ordered.set(takenOff, (this.#ordered.get(takenOff) ?? 0) - 1);
      this.#takenOff.add(takenOff);
    }
    // A payment that arrives from elsewhere during the tap is noted too; in a set that does no
    // harm.
    for (const id of after.payments) if (!before.payments.includes(id)) this.#paid.add(id);
  }

  get dishes(): string[] {
    return [...this.#ordered.keys()];
  }

  historyOf(dish: string): string {
    return [dish, ...(this.#history.get(dish) ?? [])].join('\n  ');
  }

  /** How much has happened, for whoever wonders whether anything did. */
  summary({ tickets }: Held): string {
    const open = tickets.filter((line) => line.startsWith('open')).length;
    return `${this.#ordered.size} dishes, ${this.#movedApart.size} of them moved apart, ${open} open orders, ${tickets.length - open} sales`;
  }

  faults(held: Held): string[] {
    const stand = byDish(held);
    // A set drops repeats, so it is smaller than the list exactly when an id stands there twice.
    const paid = new Set(held.payments);
    return [
      ...[...this.#ordered].flatMap(([dish, ordered]) => {
        const here = sum(stand.get(dish));
        const isApart = this.#movedApart.has(dish);
        // Normally the count must match. A dish moved apart may stand more often, as when 2
        // ordered were moved to two bills and make 4, but fewer are accepted only if a plate of it
        // was also taken off.
        const isFine = here === ordered || (isApart && (here > ordered || this.#takenOff.has(dish)));
        return isFine
          ? []
          : [`${ordered} ordered, now ${here}: ${text(stand.get(dish))}: ${this.historyOf(dish)}`];
      }),
      ...[...this.#paid]
        .filter((id) => !paid.has(id) && !this.notes.givenBack.has(id))
        .map((id) => `Payment ${id} is lost`),
      ...(paid.size < held.payments.length ? ['A payment stands on two tickets'] : []),
      ...held.payments.filter((id) => !this.#paid.has(id)).map((id) => `Nobody made payment ${id}`),
    ];
  }
}

/** Several registers, and the network between them. */
export class House {
  readonly witness = new Witness();
  summary = '';

  constructor(readonly registers: readonly RunningRegister[]) {}

  start(): Promise<unknown> {
    return Promise.all(this.registers.map((register) => register.start()));
  }

  async tap(at: RunningRegister, tap: Tap, values: readonly [string, string, string, number]): Promise<void> {
    const seen = await at.ask<Played>({ play: tap, values });
    // The register was killed over the tap, so there are no pictures to compare.
    if (!seen) return;
    const { before, after, takenOff, handed } = seen;
    for (const [was, is] of handed) this.witness.notes.see(at.address, was, is);
    this.witness.note(before, after, tap === 'order' ? values[2] : null, takenOff, `${tap} at ${at.address}`);
  }

  async between(how: 'cut' | 'mend', one: RunningRegister, other: RunningRegister): Promise<void> {
    const order = (address: string) => (how === 'cut' ? { cut: address } : { mend: address });
    // Each side is told the other's address, as each keeps its own list of those cut off.
    await Promise.all([one.ask(order(other.address)), other.ask(order(one.address))]);
  }

  async mendAll(): Promise<void> {
    for (const one of this.registers)
      for (const other of this.registers) if (one !== other) await this.between('mend', one, other);
  }

  /** What is wrong once all are linked again and have told each other everything. */
  async settle(seconds: number): Promise<string[]> {
    const until = performance.now() + seconds * 1000;
    // Outlives the round, so that when time runs out the findings of the last one are answered.
    let differences: string[] = [];
    while (performance.now() < until) {
      await pause(300);
      const peers = await Promise.all(this.registers.map((each) => each.ask<number>({ tell: 'peers' })));
      const all = await this.#ask();
      differences = differencesOf(
        all,
        this.registers.map(({ address }) => address),
      );
      // With three registers each must count 2 others. The null of one that isn't running fails
      // this as well.
      if (peers.some((count) => count !== this.registers.length - 1)) {
        differences.push(`Linked to ${peers} others`);
        continue;
      }
      if (differences.length > 0) continue;
      // Nobody may have anything left to say.
      await pause(2000 / SPEED + 200);
      // A second look must equal the first; if anything has changed, the round starts over.
      if (JSON.stringify(await this.#ask()) !== JSON.stringify(all)) continue;
      // The tickets are alike everywhere by now, so the first register speaks for all.
      this.summary = this.witness.summary(all[0]!);
      return [...this.witness.faults(all[0]!), ...this.#wrongDrawers(all)];
    }
    return differences;
  }

  /** What the operators read of slips that may never have come out. */
  async lostSlips(): Promise<string[]> {
    const all = await Promise.all(this.registers.map((each) => each.ask<string[]>({ tell: 'lostSlips' })));
    return all.flatMap((lost) => lost ?? []);
  }

  async close(): Promise<void> {
    // All must have ended before the folders go, or one could still write into its own.
    await Promise.all(this.registers.map((register) => register.kill()));
    await Promise.all(
      this.registers.map(({ dataFolder }) => rm(dataFolder, { recursive: true, force: true })),
    );
  }

  #wrongDrawers(all: readonly Held[]): string[] {
    return this.registers.flatMap(({ address }, at) => {
      // What the register itself expects is set against the notes the witness saw handed over
      // there. The index pairs them, since `#ask` keeps the order of the registers.
      const [expected, notes] = [all[at]!.drawer, this.witness.notes.in(address, all[0]!.money)];
      return expected === notes ? [] : [`${address} expects ${expected} in its drawer, where ${notes} lie`];
    });
  }

  /**
   * A register that doesn't answer gets a ticket line of its own, which the running ones lack, so
   * `differencesOf` reports it and the positions stay in step.
   */
  async #ask(): Promise<Held[]> {
    const all = await Promise.all(this.registers.map((each) => each.ask<Held>({ tell: 'held' })));
    return all.map(
      (held) => held ?? { tickets: ['It is not running'], plates: {}, payments: [], money: {}, drawer: 0 },
    );
  }
}

/**
 * Takes every line held anywhere and names who lacks it: if one register has x and y and another
 * only x, y is reported for the second. A ticket that differs between two shows up twice, once for
 * each version.
 */
function differencesOf(all: readonly Held[], names: readonly string[]): string[] {
  const everything = new Set(all.flatMap(({ tickets }) => tickets));
  return [...everything].flatMap((line) => {
    const lacking = names.filter((_, at) => !all[at]!.tickets.includes(line));
    return lacking.length > 0 ? [`Not at ${lacking.join(', ')}: ${line}`] : [];
  });
}
