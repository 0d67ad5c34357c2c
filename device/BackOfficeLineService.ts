import { on, once } from 'node:events';
import { RpcTarget } from 'capnweb';
import { WebSocket } from 'ws';
import { isSafeAddress } from '../src/platform/isSafeAddress';
import type { DeviceApi, DeviceLine } from '../src/platform/link/DeviceApi';
import type { Holdings } from './Holdings';

const LONGEST_MESSAGE = 1024 * 1024;
const LONGEST_GREETING = 10_000;
const FEW_WAITING = { highWaterMark: 16, lowWaterMark: 1 };

/** The page can't choose where its line leads: only the installation does. */
export class BackOfficeLineService extends RpcTarget implements Readonly<DeviceApi['backOffice']> {
  readonly #holdings: Holdings;
  readonly #address: () => string | undefined;

  constructor(holdings: Holdings, address: () => string | undefined) {
    super();
    this.#holdings = holdings;
    this.#address = address;
  }

  async open(): Promise<DeviceLine> {
    const address = this.#address();
    if (!address || !isSafeAddress(address))
      throw new Error('The back office has no address, or an unsafe one');
    // "https:" becomes "wss:".
    const url = `${address.replace(/\/$/, '').replace(/^http/, 'ws')}/ws/quillora`;
    return new OpenLine(
      new WebSocket(url, { maxPayload: LONGEST_MESSAGE, handshakeTimeout: LONGEST_GREETING }),
      this.#holdings,
    );
  }
}

class OpenLine extends RpcTarget implements DeviceLine {
  readonly #socket: WebSocket;
  readonly #opened: Promise<unknown>;
  readonly #arriving: AsyncIterator<unknown[]>;

  constructor(socket: WebSocket, holdings: Holdings) {
    super();
    this.#socket = socket;
    // An error may come long after the last one who asked; without a listener it would end the process.
    socket.on('error', () => {});
    this.#opened = once(socket, 'open');
    this.#opened.catch(() => {});
    // Faster than the page reads, the back office has to wait: all of it would stand in the memory.
    this.#arriving = on(socket, 'message', { close: ['close'], ...FEW_WAITING });
    socket.once(
      'close',
      holdings.hold(() => socket.terminate()),
    );
  }

  async opened(): Promise<void> {
    await this.#opened;
  }

  async read(): Promise<string | null> {
    const next = await this.#arriving.next();
    return next.done ? null : String(next.value[0]);
  }

  async send(text: string): Promise<void> {
    this.#socket.send(text);
  }

  [Symbol.dispose](): void {
    this.#socket.terminate();
  }
}
