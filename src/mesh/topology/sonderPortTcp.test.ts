/*
 * Probes a real local server while it listens and after it has closed, then a mocked socket that
 * never answers.
 */
import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';
import { expect, test, vi } from 'vitest';
import { createDevice } from '../../../device/createDevice';
import { temporaryFolder } from '../../../device/testing/temporaryFolder';
import { providePlatform } from '../../platform/platform';
import { sonderPortTcp } from './sonderPortTcp';

test('tells an open port from a closed one and from silence', async () => {
  const device = await createDevice({ dataFolder: temporaryFolder(), peripherals: {} });
  providePlatform(device.platform);
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;

  expect(await sonderPortTcp('127.0.0.1', port, 3000)).toBe('joignable');
  server.close();
  // Until the server has fully closed, the next probe might still find the port open.
  await once(server, 'close');
  expect(await sonderPortTcp('127.0.0.1', port, 3000)).toBe('refusee');

  const destroy = vi.fn();
  // It calls none of its listeners, so only the 10 ms timer can end the probe.
  const silent = { listen: () => {}, destroy } as unknown as ReturnType<typeof device.platform.tcp.connect>;
  vi.spyOn(device.platform.tcp, 'connect').mockReturnValue(silent);
  expect(await sonderPortTcp('127.0.0.1', port, 10)).toBe('delai_depasse');
  expect(destroy).toHaveBeenCalled();
  await device.stop();
});
