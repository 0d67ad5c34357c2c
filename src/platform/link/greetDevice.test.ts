/*
 * Checks that `greetDevice` gives up on a server that takes the link but never sends a word.
 */
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { expect, test, vi } from 'vitest';
import { WebSocket, WebSocketServer } from 'ws';
import { greetDevice } from './greetDevice';

test('whoever took the port and says nothing does not keep the page from its own device', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const silent = new WebSocketServer({ host: '127.0.0.1', port: 0 });
  await once(silent, 'listening');
  const link = new WebSocket(`ws://127.0.0.1:${(silent.address() as AddressInfo).port}`);
  // The expectation is attached before the clock moves, so the rejection already has a handler.
  const refused = expect(greetDevice(link as unknown as globalThis.WebSocket, 'key')).rejects.toThrow(
    'did not answer',
  );
  await once(link, 'open');
  // Exactly `SILENCE_MS`: a smaller step would leave the timer waiting.
  vi.advanceTimersByTime(60_000);
  await refused;
  vi.useRealTimers();
  silent.close();
});
