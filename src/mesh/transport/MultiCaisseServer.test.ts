/*
 * Proves over real sockets that a server whose port is taken tries again after ten seconds, and
 * that stopping it leaves an accepted connection usable. A second server holds the port until the
 * first attempt has failed, then frees it before the clock is moved on.
 */
import { once } from 'node:events';
import { type AddressInfo, connect, createServer } from 'node:net';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createDevice, type Device } from '../../../device/createDevice';
import { temporaryFolder } from '../../../device/testing/temporaryFolder';
import { ownAddress } from '../../../fakes/ownNetwork';
import { providePlatform } from '../../platform/platform';
import type { TcpSocket } from '../../platform/Tcp';
import { expectConsole } from '../../testing/expectConsole';
import { MultiCaisseServer } from './MultiCaisseServer';

const host = ownAddress();
let device: Device;

beforeEach(async () => {
  device = await createDevice({ dataFolder: temporaryFolder(), peripherals: {}, own: { network: host } });
  providePlatform(device.platform);
});
afterEach(() => device.stop());

test('takes its port as soon as it is free, and leaves alone what it has handed over', async () => {
  const warn = expectConsole('Ecoute impossible');
  const other = createServer().listen(0, host);
  await once(other, 'listening');
  const { port } = other.address() as AddressInfo;
  const accepted: TcpSocket[] = [];
  const server = new MultiCaisseServer({ port, onSocketAccepted: (socket) => accepted.push(socket) });

  // Only the two timer functions are faked, before the start, so the retry waits on the fake clock
  // while the sockets run as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  server.start();
  // A start first sets this to true; the refusal comes later through the error callback, which
  // sets it back.
  await vi.waitFor(() => expect(server.listening).toBe(false));
  expect(warn).toEqual([expect.stringMatching(/nouvel essai dans 10 s: .*EADDRINUSE/)]);

  other.close();
  await once(other, 'close');
  vi.advanceTimersByTime(10_000);
  vi.useRealTimers();
  const outside = await vi.waitFor(async () => {
    const socket = connect(port, host);
    await once(socket, 'connect');
    return socket;
  });
  await vi.waitFor(() => expect(accepted).toHaveLength(1));
  void server.stop();
  // Listens before the write, so the data can't arrive unheard.
  const received = once(outside, 'data');
  await accepted[0]!.write(new TextEncoder().encode('still here'));
  expect(String((await received)[0])).toBe('still here');
  outside.destroy();
});
