import { once } from 'node:events';
import { type AddressInfo, createServer, connect as dial, type Server, type Socket } from 'node:net';
import { networkInterfaces } from 'node:os';
import { RpcTarget } from 'capnweb';
import { isNetworkTarget } from '../src/platform/isNetworkTarget';
import type { DeviceApi, DeviceServer, DeviceSocket } from '../src/platform/link/DeviceApi';
import { whoMakesRoom } from '../src/platform/whoMakesRoom';
import type { Holdings } from './Holdings';
import { cameOver } from './lanAddress';
import { isOwnPort, type OwnAddress } from './OwnAddress';

/** What an ended connection is given to deliver the rest. */
const END_MS = 30_000;
/** So many callers wait for the page, which takes some milliseconds for each. */
const WAITING = 50;

export class TcpService extends RpcTarget implements Readonly<DeviceApi['tcp']> {
  readonly #holdings: Holdings;
  readonly #own: OwnAddress;
  readonly #adapter: string | undefined;

  /** Other registers and displays reach this one on the given adapter alone, if any. */
  constructor(holdings: Holdings, own: OwnAddress, adapter?: string) {
    super();
    this.#holdings = holdings;
    this.#own = own;
    this.#adapter = adapter;
  }

  async connect(host: string, port: number): Promise<DeviceSocket> {
    if (!isNetworkTarget(host, port)) throw new Error(`Not the address of a machine: ${host}:${port}`);
    // Registers that share a machine know each other by their loopback addresses.
    const localAddress = host.startsWith('127.') ? this.#own.network : undefined;
    const socket = dial({ host, port, localAddress });
    socket.once('connect', () => {
      if (isOwnPort(socket, this.#own)) socket.destroy(new Error("The device's own port is no target"));
    });
    return new OpenSocket(socket, this.#holdings);
  }

  async listen(port: number, callers?: 'anybody' | 'registers'): Promise<DeviceServer> {
    const server = createServer().listen(port, this.#own.network ?? '0.0.0.0');
    const adapter = callers === 'registers' ? this.#adapter : undefined;
    // Looked up for each caller: addresses change, and Wi-Fi may come later than the register.
    const takes = (caller: Socket) => !adapter || cameOver(adapter, caller, networkInterfaces());
    const open = new OpenServer(server, takes, this.#holdings);
    await once(server, 'listening');
    return open;
  }
}

class OpenSocket extends RpcTarget implements DeviceSocket {
  readonly #socket: Socket;
  readonly #opened: Promise<unknown>;
  readonly #arriving: NodeJS.AsyncIterator<Uint8Array>;

  constructor(socket: Socket, holdings: Holdings) {
    super();
    this.#socket = socket;
    // An error may come long after the last one who asked; without a listener it would end the process.
    socket.on('error', () => {});
    this.#opened = socket.connecting ? once(socket, 'connect') : Promise.resolve();
    this.#opened.catch(() => {});
    this.#arriving = socket.iterator({ destroyOnReturn: false });
    socket.once(
      'close',
      // Whoever still waits for it in this process, hears of it.
      holdings.hold(() => socket.destroy(new Error('The device is gone'))),
    );
  }

  async opened(): Promise<string> {
    await this.#opened;
    if (this.#socket.errored) throw this.#socket.errored;
    return this.#socket.remoteAddress ?? '';
  }

  async read(): Promise<Uint8Array | null> {
    const next = await this.#arriving.next();
    if (!next.done) return next.value;
    if (!this.#socket.closed) await once(this.#socket, 'close');
    return null;
  }

  write(bytes: Uint8Array): Promise<void> {
    return new Promise((resolve, reject) => {
      this.#socket.write(bytes, (error) => (error ? reject(error) : resolve()));
    });
  }

  async end(): Promise<void> {
    this.#socket.end();
    const late = setTimeout(() => this.#socket.destroy(), END_MS);
    this.#socket.once('close', () => clearTimeout(late));
  }

  async setNoDelay(on: boolean): Promise<void> {
    this.#socket.setNoDelay(on);
  }

  async setKeepAlive(on: boolean, initialDelay?: number): Promise<void> {
    this.#socket.setKeepAlive(on, initialDelay);
  }

  [Symbol.dispose](): void {
    this.#socket.destroy();
  }
}

type Accepted = { socket: DeviceSocket; remoteAddress: string };

class OpenServer extends RpcTarget implements DeviceServer {
  readonly #server: Server;
  readonly #close: () => Promise<void>;
  readonly #waiting = new Set<Accepted>();
  #wake = () => {};

  constructor(server: Server, takes: (caller: Socket) => boolean, holdings: Holdings) {
    super();
    this.#server = server;
    // Frees the port at once; the server's own 'close' would wait for every accepted socket.
    this.#close = holdings.hold(() => {
      server.close();
      this.#wake();
    });
    server.on('error', this.#close);
    server.on('connection', (socket) => {
      if (!takes(socket)) return socket.resetAndDestroy();
      const accepted = {
        socket: new OpenSocket(socket, holdings),
        remoteAddress: socket.remoteAddress ?? '',
      };
      this.#waiting.add(accepted);
      // Nobody has to hear of a caller who is gone again. One who has said something isn't known to be gone.
      socket.once('close', () => this.#waiting.delete(accepted));
      if (this.#waiting.size > WAITING) {
        const tooMany = whoMakesRoom(this.#waiting, ({ remoteAddress }) => remoteAddress)!;
        this.#waiting.delete(tooMany);
        tooMany.socket[Symbol.dispose]();
      }
      this.#wake();
    });
  }

  async port(): Promise<number> {
    return (this.#server.address() as AddressInfo).port;
  }

  async accept(): Promise<Accepted | null> {
    while (this.#waiting.size === 0) {
      if (!this.#server.listening) return null;
      await new Promise<void>((wake) => {
        this.#wake = wake;
      });
    }
    const [next] = this.#waiting;
    this.#waiting.delete(next!);
    return next!;
  }

  close(): Promise<void> {
    return this.#close();
  }

  [Symbol.dispose](): void {
    void this.#close();
  }
}
