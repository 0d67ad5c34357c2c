import { setTimeout as wait } from 'node:timers/promises';
import type { SerialPort } from 'serialport';
import { notOpened } from '../../src/platform/notOpened';
import type { SerialLine } from '../../src/platform/Serial';
import type { Holdings } from '../Holdings';
import { endedBy } from './endedBy';
import { Turns } from './Turns';

type OpenPort = Awaited<ReturnType<typeof SerialPort.binding.open>>;

export type OtherSide = {
  /** Whether it listens yet. */
  readonly isReady?: () => boolean;
  /** Milliseconds that it is given to take the last bytes before the line is closed. */
  readonly linger?: number;
};

const PATIENCE_MS = 30_000;
const PAUSE_MS = 20;
/** Start, 8 data bits, stop. */
const BITS_A_BYTE = 10;
/** Waiting for a line to empty holds one of Node's four threads for files; one must stay free. */
const MOST_DRAINS = 3;

/** Serial lines by the path of their device file, which the caller has checked. */
export class SerialLines {
  readonly #holdings: Holdings;
  readonly #turns = new Turns();
  #drains = 0;

  constructor(holdings: Holdings) {
    this.#holdings = holdings;
  }

  send(
    { path, baudRate }: SerialLine,
    bytes: Uint8Array,
    { isReady = () => true, linger = 0 }: OtherSide = {},
  ): Promise<void> {
    const onTheWire = (bytes.length * BITS_A_BYTE * 1000) / baudRate;
    return this.#turns.take(path, async () => {
      const port = await open({ path, baudRate }).catch((error) => Promise.reject(notOpened(error)));
      let isBegun = false;
      await endedBy(
        this.#holdings,
        onTheWire + linger + PATIENCE_MS,
        async (signal) => {
          while (!isReady()) await wait(PAUSE_MS, undefined, { signal });
          isBegun = true;
          await port.write(Buffer.from(bytes));
          await this.#drain(port, signal);
          await wait(linger);
        },
        async (isDone) => {
          // Closing would wait for what the other side doesn't take.
          if (!isDone) await port.flush().catch(() => {});
          await port.close();
        },
      ).catch((error) => Promise.reject(isBegun ? error : notOpened(error)));
    });
  }

  async #drain(port: OpenPort, signal: AbortSignal): Promise<void> {
    while (this.#drains >= MOST_DRAINS) await wait(PAUSE_MS, undefined, { signal });
    this.#drains++;
    try {
      await port.drain();
    } finally {
      this.#drains--;
    }
  }

  async opens(line: SerialLine): Promise<boolean> {
    if (this.#turns.isTaken(line.path)) return true;
    return this.#turns.take(line.path, async () => {
      try {
        await (await open(line)).close();
        return true;
      } catch {
        return false;
      }
    });
  }
}

async function open({ path, baudRate }: SerialLine): Promise<OpenPort> {
  const { SerialPort } = await import('serialport');
  return SerialPort.binding.open({ path, baudRate, dataBits: 8, stopBits: 1, parity: 'none' });
}
