/*
 * Gives the page TCP connections and servers that live on the device. `connect` and `listen`
 * return at once, while the device is still opening what they asked for; calls made meanwhile wait
 * for that promise. The device is then asked in a loop for the next connection or the next bytes,
 * and the answers become events.
 */
import type { Tcp, TcpServerEvents, TcpSocket, TcpSocketEvents } from '../Tcp';
import type { DeviceApi, DeviceServer, DeviceSocket } from './DeviceApi';

export function tcpOver(device: () => DeviceApi): Tcp {
  return {
    connect: ({ host, port }) => new Socket(device().tcp.connect(host, port)),
    listen(port, events, callers = 'anybody') {
      const server = device().tcp.listen(port, callers);
      // Shared with `serve`, which would otherwise take the end of a requested close for an error.
      const closing = { requested: false };
      void serve(server, events, closing);
      return {
        async close() {
          closing.requested = true;
          await server.then((open) => open.close()).catch(() => {});
        },
      };
    },
  };
}

async function serve(
  opening: Promise<DeviceServer>,
  events: TcpServerEvents,
  closing: { readonly requested: boolean },
): Promise<void> {
  try {
    const server = await opening;
    events.listening?.(await server.port());
    for (let next = await server.accept(); next; next = await server.accept()) {
      // A caller accepted after the close was requested is let go without being shown to anyone.
      if (closing.requested) next.socket[Symbol.dispose]();
      else events.connection(new Socket(Promise.resolve(next.socket), next.remoteAddress));
    }
    server[Symbol.dispose]();
  } catch (error) {
    if (!closing.requested) events.error?.(error as Error);
  }
}

/**
 * One connection, whether opened from here or accepted by a server. Nothing is read before
 * `listen`, so no bytes arrive unheard. Once `destroyed` is set, `close` is the one event still to
 * come.
 */
class Socket implements TcpSocket {
  destroyed = false;
  #events: TcpSocketEvents | undefined;
  readonly #device: Promise<DeviceSocket>;

  constructor(
    device: Promise<DeviceSocket>,
    public remoteAddress: string | undefined = undefined,
  ) {
    this.#device = device;
    // Keeps a failed opening from counting as an unhandled rejection before anyone listens; `#run`
    // still reports it as `error`.
    device.catch(() => {});
  }

  listen(events: TcpSocketEvents): void {
    // A second call replaces the listeners but starts no second loop, which would compete for the
    // same bytes.
    const first = !this.#events;
    this.#events = events;
    if (first) void this.#run();
  }

  write(bytes: Uint8Array): Promise<void> {
    return this.#tell((socket) => socket.write(bytes));
  }

  setNoDelay(on: boolean): void {
    void this.#tell((socket) => socket.setNoDelay(on));
  }

  setKeepAlive(on: boolean, initialDelay?: number): void {
    void this.#tell((socket) => socket.setKeepAlive(on, initialDelay));
  }

  end(): void {
    void this.#tell((socket) => socket.end());
  }

  destroy(): void {
    if (this.destroyed) return;
    this.destroyed = true;
    this.#device.then((socket) => socket[Symbol.dispose]()).catch(() => {});
    // Heard a moment later, so that whoever calls `destroy` finishes its own step first.
    queueMicrotask(() => this.#hear('close'));
  }

  #tell(what: (socket: DeviceSocket) => Promise<void>): Promise<void> {
    // Callbacks on one promise run in the order they were added, so a `write` followed by `end`
    // reaches the device in that order, even while it is still connecting.
    const told = this.destroyed
      ? Promise.reject(new Error('The connection is closed'))
      : this.#device.then(what);
    // Whoever doesn't wait for the answer hears of a failure by the events.
    told.catch(() => {});
    return told;
  }

  /** The next bytes are asked for once the last ones were heard, so that a slow listener slows the sender. */
  async #run(): Promise<void> {
    try {
      const socket = await this.#device;
      // An accepted connection comes with its address and is already open; without one, the
      // opening is awaited and `connect` is heard.
      if (this.remoteAddress === undefined) {
        this.remoteAddress = await socket.opened();
        if (!this.destroyed) this.#hear('connect');
      }
      while (!this.destroyed) {
        const bytes = await socket.read();
        if (!bytes) break;
        // `destroy` may have been called while the read was waiting.
        if (!this.destroyed) this.#hear('data', bytes);
      }
    } catch (error) {
      if (!this.destroyed) this.#hear('error', error as Error);
    }
    // The end of the stream and a failure both lead here; after an earlier `destroy` this does
    // nothing, so `close` is heard once.
    this.destroy();
  }

  /** A failing listener harms neither the connection nor the other events. */
  #hear<E extends keyof TcpSocketEvents>(
    event: E,
    ...values: Parameters<NonNullable<TcpSocketEvents[E]>>
  ): void {
    try {
      (this.#events?.[event] as ((...values: unknown[]) => void) | undefined)?.(...values);
    } catch (error) {
      console.error(error);
    }
  }
}
