import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import type { Held, Tap } from './operator';
import type { Order } from './register';

const SPEED = 10;

type Answer = { readonly id: number; readonly answer?: unknown; readonly failure?: string };

/** A register in a process of its own, with its own database, address and clock. */
export class RunningRegister {
  private _process: ChildProcess | undefined;
  private _asked = 0;

  constructor(
    readonly dataFolder: string,
    readonly address: string,
    private readonly clockMinutes: number,
    private readonly neighbourhood = '',
  ) {}

  async start(): Promise<void> {
    const program = join(import.meta.dirname, 'register.ts');
    const running = fork(program, [this.dataFolder, this.address, this.neighbourhood], {
      execArgv: ['--import', 'tsx'],
      env: { ...process.env, CLOCK_MINUTES: String(this.clockMinutes), TIMER_SPEED: String(SPEED) },
      stdio: [
        'ignore',
        process.env.REGISTERS_TALK ? 2 : 'ignore',
        process.env.REGISTERS_TALK ? 2 : 'ignore',
        'ipc',
      ],
    });
    const died = once(running, 'exit').then(() => {
      throw new Error(`The register at ${this.address} did not start`);
    });
    await Promise.race([once(running, 'message'), died]);
    died.catch(() => {});
    this._process = running;
  }

  /** Null when the register was killed over it. */
  async ask<A>(order: Order): Promise<A | null> {
    const running = this._process;
    if (!running?.connected) return null;
    const id = ++this._asked;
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
      running.send({ id, order }, () => {});
    });
  }

  /** As a power cut would. */
  async kill(): Promise<void> {
    const running = this._process;
    this._process = undefined;
    if (!running || running.exitCode !== null || running.signalCode !== null) return;
    running.kill('SIGKILL');
    await once(running, 'exit');
  }
}

const totals = ({ plates }: Held): Map<string, number> => {
  const sums = new Map<string, number>();
  for (const [key, quantity] of Object.entries(plates)) {
    const dish = key.split(' ')[0]!;
    sums.set(dish, (sums.get(dish) ?? 0) + quantity);
  }
  return sums;
};

/** Notes what operators did, each at one register, whatever the others knew of it. */
export class Witness {
  private readonly _ordered = new Map<string, number>();
  private readonly _paid = new Set<string>();
  /** Who moved or sold a dish since all registers held the same. */
  private readonly _movers = new Map<string, Set<string>>();
  private readonly _movedApart = new Set<string>();

  note(register: string, tap: Tap, before: Held, after: Held): void {
    const [were, are] = [totals(before), totals(after)];
    for (const [dish, quantity] of are) {
      const added = quantity - (were.get(dish) ?? 0);
      if (added !== 0) this._ordered.set(dish, (this._ordered.get(dish) ?? 0) + added);
    }
    for (const id of after.payments) if (!before.payments.includes(id)) this._paid.add(id);
    if (tap === 'order' || tap === 'cancel') return;
    const changed = new Set(
      [...before.tickets, ...after.tickets].filter(
        (line) => !before.tickets.includes(line) || !after.tickets.includes(line),
      ),
    );
    for (const line of changed)
      for (const [, dish = ''] of line.matchAll(/\d (plat-\d+)/g)) {
        const movers = this._movers.get(dish) ?? new Set();
        this._movers.set(dish, movers.add(register));
        if (movers.size > 1) this._movedApart.add(dish);
      }
  }

  /** All registers hold the same: whoever moves a dish from now on knows of what happened to it. */
  allAgree(): void {
    this._movers.clear();
  }

  faults(held: Held): string[] {
    const stand = totals(held);
    const paid = new Set(held.payments);
    return [
      ...[...this._ordered].flatMap(([dish, ordered]) => {
        const here = stand.get(dish) ?? 0;
        if (here < ordered) return [`${dish}: ${ordered} ordered, ${here} left`];
        return here > ordered && !this._movedApart.has(dish)
          ? [`${dish}: ${ordered} ordered, now ${here}`]
          : [];
      }),
      ...[...this._paid].filter((id) => !paid.has(id)).map((id) => `Payment ${id} is lost`),
      ...(paid.size < held.payments.length ? ['A payment stands on two tickets'] : []),
      ...held.payments.filter((id) => !this._paid.has(id)).map((id) => `Nobody made payment ${id}`),
    ];
  }
}

/** Several registers, and the network between them. */
export class House {
  readonly witness = new Witness();

  constructor(readonly registers: readonly RunningRegister[]) {}

  start(): Promise<unknown> {
    return Promise.all(this.registers.map((register) => register.start()));
  }

  async tap(at: RunningRegister, tap: Tap, values: readonly [string, string, string, number]): Promise<void> {
    const seen = await at.ask<[Held, Held]>({ play: tap, values });
    if (seen) this.witness.note(at.address, tap, ...seen);
  }

  async between(how: 'cut' | 'mend', one: RunningRegister, other: RunningRegister): Promise<void> {
    const order = (address: string) => (how === 'cut' ? { cut: address } : { mend: address });
    await Promise.all([one.ask(order(other.address)), other.ask(order(one.address))]);
  }

  async mendAll(): Promise<void> {
    for (const one of this.registers)
      for (const other of this.registers) if (one !== other) await this.between('mend', one, other);
  }

  /** What is wrong once all are linked again and have told each other everything. */
  async settle(seconds: number): Promise<string[]> {
    const until = performance.now() + seconds * 1000;
    let differences: string[] = [];
    while (performance.now() < until) {
      await pause(300);
      const peers = await Promise.all(this.registers.map((each) => each.ask<number>({ tell: 'peers' })));
      const all = await this._ask();
      differences = differencesOf(
        all,
        this.registers.map(({ address }) => address),
      );
      if (peers.some((count) => count !== this.registers.length - 1)) {
        differences.push(`Linked to ${peers} others`);
        continue;
      }
      if (differences.length > 0) continue;
      // Nobody may have anything left to say.
      await pause(2000 / SPEED + 200);
      if (JSON.stringify(await this._ask()) !== JSON.stringify(all)) continue;
      const faults = this.witness.faults(all[0]!);
      if (faults.length === 0) this.witness.allAgree();
      return faults;
    }
    return differences;
  }

  async close(): Promise<void> {
    await Promise.all(this.registers.map((register) => register.kill()));
    await Promise.all(
      this.registers.map(({ dataFolder }) => rm(dataFolder, { recursive: true, force: true })),
    );
  }

  private async _ask(): Promise<Held[]> {
    const all = await Promise.all(this.registers.map((each) => each.ask<Held>({ tell: 'held' })));
    return all.map((held) => held ?? { tickets: ['It is not running'], plates: {}, payments: [] });
  }
}

function differencesOf(all: readonly Held[], names: readonly string[]): string[] {
  const everything = new Set(all.flatMap(({ tickets }) => tickets));
  return [...everything].flatMap((line) => {
    const lacking = names.filter((_, at) => !all[at]!.tickets.includes(line));
    return lacking.length > 0 ? [`Not at ${lacking.join(', ')}: ${line}`] : [];
  });
}
