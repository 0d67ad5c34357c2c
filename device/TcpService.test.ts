/*
 * Runs the TCP facility against real sockets on the loopback interface. The first tests go through
 * a whole device in the same process, made anew for each of them and stopped afterwards. The last
 * two talk to TcpService directly, where the test itself decides when a caller is accepted. Two
 * helpers turn the events into promises: one gives the port a server got, the other all that a
 * socket told up to its close.
 */
import { once } from 'node:events';
import { connect, createServer } from 'node:net';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { Tcp, TcpServerEvents, TcpSocket } from '../src/platform/Tcp';
import { createDevice, type Device } from './createDevice';
import { Holdings } from './Holdings';
import { TcpService } from './TcpService';
import { temporaryFolder } from './testing/temporaryFolder';

let device: Device;
let tcp: Tcp;

beforeEach(async () => {
  device = await createDevice({ dataFolder: temporaryFolder(), own: { network: '127.0.0.1' } });
  tcp = device.platform.tcp;
});
afterEach(() => device.stop());

function listening(events: Omit<TcpServerEvents, 'listening'>): Promise<number> {
  // Port 0 lets the system choose a free one, so tests don't collide; the listening event hands on
  // which it was.
  return new Promise((resolve) => tcp.listen(0, { ...events, listening: resolve }));
}

function closed(socket: TcpSocket): Promise<string[]> {
  // Kept in the order of arrival. The promise resolves with the close alone, so a connection that
  // stays open makes its test time out.
  const heard: string[] = [];
  return new Promise((resolve) =>
    socket.listen({
      connect: () => heard.push('connect'),
      data: (bytes) => heard.push(new TextDecoder().decode(bytes)),
      error: (error) => heard.push(error.message),
      close: () => resolve([...heard, 'close']),
    }),
  );
}

test('carries 8 MiB in both directions, and what came before anybody listened', async () => {
  // Values wrap at 256, so byte 37 is 259 - 256 = 3. The pattern repeats only after 256 bytes,
  // which makes most lost or swapped pieces show in the comparison.
  const frame = new Uint8Array(8 * 1024 * 1024 + 4).map((_, at) => at * 7);
  const port = await listening({
    connection(socket) {
      // The other side is already sending during these 20 ms; what arrives meanwhile has to be
      // kept for the late listener.
      setTimeout(() => socket.listen({ data: (bytes) => void socket.write(bytes) }), 20);
    },
  });

  const socket = tcp.connect({ host: '127.0.0.1', port });
  socket.setNoDelay(true);
  socket.setKeepAlive(true, 30_000);
  // Not awaited, so that sending and reading the echo overlap.
  void socket.write(frame);
  const echo = Buffer.alloc(frame.length);
  let at = 0;
  await new Promise<void>((whole) =>
    socket.listen({
      data(bytes) {
        echo.set(bytes, at);
        // Pieces come in whatever sizes the network makes of them, so the offset moves by what
        // really arrived.
        at += bytes.length;
        if (at === frame.length) whole();
      },
    }),
  );

  expect(echo.compare(frame)).toBe(0);
  expect(socket.remoteAddress).toBe('127.0.0.1');
});

test('tells how a connection ends', async () => {
  const port = await listening({
    connection(socket) {
      socket.listen({});
      // Destroying waits for the write; otherwise the bytes might never leave.
      void socket.write(new TextEncoder().encode('bye')).then(() => socket.destroy());
    },
  });
  expect(await closed(tcp.connect({ host: '127.0.0.1', port }))).toEqual(['connect', 'bye', 'close']);

  // Counts on nothing listening at port 1. The refusal is heard as an error before the close, and
  // no connect comes first.
  expect(await closed(tcp.connect({ host: '127.0.0.1', port: 1 }))).toEqual([
    expect.stringContaining('ECONNREFUSED'),
    'close',
  ]);

  const dropped = tcp.connect({ host: '127.0.0.1', port });
  const end = closed(dropped);
  // Dropped before the connection is made: that is no error, so just the close is heard, and a
  // later write rejects instead of waiting.
  dropped.destroy();
  expect(await end).toEqual(['close']);
  await expect(dropped.write(new Uint8Array(1))).rejects.toThrow('closed');
});

test('a taken port is an error, and a closed server frees its port but not its connections', async () => {
  const accepted = new Promise<TcpSocket>((resolve) => {
    const server = tcp.listen(0, {
      connection(socket) {
        // The socket is handed on only when the server has closed, so the write below proves that
        // the connection outlived it.
        void server.close().then(() => resolve(socket));
      },
      listening: (port) => connect(port, '127.0.0.1').on('data', () => {}),
    });
  });
  const socket = await accepted;
  await socket.write(new Uint8Array(1));

  const other = createServer().listen(0, '127.0.0.1');
  await new Promise((open) => other.once('listening', open));
  const { port } = other.address() as { port: number };
  const error = await new Promise<Error>((failed) =>
    tcp.listen(port, { error: failed, connection: () => {} }),
  );
  expect(error.message).toContain('EADDRINUSE');
  other.close();
});

test('when the page goes, its connections end and its ports are free', async () => {
  const port = await listening({ connection: (socket) => socket.listen({}) });
  const outside = connect(port, '127.0.0.1');
  await new Promise((open) => outside.once('connect', open));

  await device.stop();

  await new Promise((end) => outside.once('close', end));
  // Listening on the same number succeeds only if the stopped device has really let go of it.
  const next = createServer().listen(port, '127.0.0.1');
  await new Promise((open) => next.once('listening', open));
  next.close();
});

test('a caller who is gone again keeps nobody waiting', async () => {
  // Holdings of the test's own: stopping the device wouldn't reach these sockets, so endAll has to
  // at the end.
  const holdings = new Holdings();
  const server = await new TcpService(holdings, { network: '127.0.0.1' }).listen(0);
  const port = await server.port();
  for (let caller = 0; caller < 100; caller++) {
    const socket = connect(port, '127.0.0.1');
    await once(socket, 'connect');
    socket.end();
    await once(socket, 'close');
  }
  // The system doesn't tell that these are gone before somebody reads what they said.
  for (let caller = 0; caller < 100; caller++) {
    // The server throws out callers beyond its 50 places, which can reach this side as an error;
    // without a listener that would end the process.
    const socket = connect(port, '127.0.0.1').on('error', () => {});
    socket.end('nonsense');
    await once(socket, 'finish');
  }
  const last = connect(port, '127.0.0.1');
  await once(last, 'connect');
  last.write('here');
  let heard = '';
  let tries = 0;
  // Counts how many callers are accepted until the last one's word is read. With 50 places and the
  // oldest served first, it is the 50th at the latest.
  for (; heard !== 'here'; tries++) heard = String(await (await server.accept())!.socket.read());
  expect(tries).toBeLessThanOrEqual(50);
  await holdings.endAll();
});

test('a machine that calls without end keeps no other one out', async () => {
  const holdings = new Holdings();
  const server = await new TcpService(holdings, { network: '127.0.0.1' }).listen(0);
  const port = await server.port();
  const call = (localAddress: string) =>
    once(
      connect({ host: '127.0.0.1', port, localAddress }).on('error', () => {}),
      'connect',
    );
  // Two loopback addresses stand for two machines, since the server tells callers apart by their
  // remote address.
  await call('127.0.0.2');
  // Twice as many calls as there are places. The single caller must not be the one to make room,
  // and being the oldest it is accepted first.
  for (let caller = 0; caller < 100; caller++) await call('127.0.0.3');

  expect((await server.accept())!.remoteAddress).toBe('127.0.0.2');
  await holdings.endAll();
});
