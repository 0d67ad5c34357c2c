import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { setTimeout as pause } from 'node:timers/promises';
import type { WebSocket } from 'ws';
import { createQueue } from '../src/platform/createQueue';
import { TAKEN_OVER } from '../src/platform/link/addresses';
import { type DeviceOptions, DeviceService } from './DeviceService';

/** After a reload the new page may be here before the old one has gone. */
const RELOAD = 500;

type Present = {
  readonly link: WebSocket;
  readonly device: DeviceService;
  readonly pass: string;
  readonly countersign: string;
};

/** Lets one page at a time have the register. */
export class OnePage {
  #present: Present | undefined;
  /** Resolves once nothing is left of the page before. */
  #cleared: Promise<void> = Promise.resolve();
  /** So that two pages that come at the same time can't both get in. */
  readonly #inTurn = createQueue();
  readonly #options: DeviceOptions;

  constructor(options: DeviceOptions) {
    this.#options = options;
  }

  enter(link: WebSocket, takeOver: boolean): Promise<Present | null> {
    return this.#inTurn(() => this.#letIn(link, takeOver));
  }

  /** The page that holds this pass. */
  holderOf(pass: unknown): Present | undefined {
    return this.#present?.pass === pass ? this.#present : undefined;
  }

  async sendAway(code?: number): Promise<void> {
    const present = this.#present;
    present?.link.close(code);
    if (present) this.#clearAfter(present);
    await this.#cleared;
  }

  async #letIn(link: WebSocket, takeOver: boolean): Promise<Present | null> {
    if (takeOver) await this.sendAway(TAKEN_OVER);
    else if (this.#present) await Promise.race([once(this.#present.link, 'close'), pause(RELOAD)]);
    await this.#cleared;
    if (this.#present || link.readyState !== link.OPEN) return null;

    const present = {
      link,
      device: new DeviceService(this.#options),
      pass: randomBytes(16).toString('hex'),
      countersign: randomBytes(16).toString('hex'),
    };
    this.#present = present;
    link.once('close', () => this.#clearAfter(present));
    return present;
  }

  #clearAfter(present: Present): void {
    if (this.#present !== present) return;
    this.#present = undefined;
    this.#cleared = present.device.end().catch((error) => console.error(error));
  }
}
