import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';

/** A program beside this file that does what it is told, until it is killed. */
export class AskedProcess {
  /** Hears what it says without having been asked. */
  onNews = (_news: unknown): void => {};
  #running: ChildProcess | undefined;
  #asked = 0;
  readonly #program: string;

  constructor(program: string) {
    this.#program = program;
  }

  async start(...options: readonly string[]): Promise<void> {
    const running = fork(join(import.meta.dirname, this.#program), options, {
      execArgv: ['--import', 'tsx'],
      stdio: ['ignore', 'ignore', process.env.REGISTERS_TALK ? 'inherit' : 'ignore', 'ipc'],
    });
    running.on('message', ({ news }: { news?: unknown }) => news && this.onNews(news));
    this.#running = running;
    await once(running, 'message');
  }

  get isRunning(): boolean {
    return this.#running?.exitCode === null && this.#running.signalCode === null;
  }

  /** Null when it died over it. */
  ask<A>(order: object): Promise<A | null> {
    const running = this.#running!;
    const id = ++this.#asked;
    return new Promise((resolve) => {
      const end = () => resolve(null);
      const hear = (message: { readonly id?: number; readonly answer?: A }) => {
        if (message.id !== id) return;
        running.off('message', hear).off('exit', end);
        resolve(message.answer ?? null);
      };
      running.on('message', hear).on('exit', end);
      running.send({ id, order }, (error) => error && end());
    });
  }

  /** As a power cut would. */
  async kill(): Promise<void> {
    const running = this.#running;
    if (!running || !this.isRunning) return;
    running.kill('SIGKILL');
    await once(running, 'exit');
  }
}

/** The other side: carries out what is asked of this process. */
export function obey<O>(carryOut: (order: O) => unknown): void {
  process.on('message', async ({ id, order }: { id: number; order: O }) => {
    process.send!({ id, answer: (await carryOut(order)) ?? null });
  });
  process.on('disconnect', () => process.exit());
  process.send!({ isReady: true });
}
