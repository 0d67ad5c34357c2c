/*
 * Runs a WebSocket server as the back office, floods the line while nobody reads, then reads
 * everything back in order.
 */
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { expect, test, vi } from 'vitest';
import { type WebSocket, WebSocketServer } from 'ws';
import { BackOfficeLineService } from './BackOfficeLineService';
import { Holdings } from './Holdings';

test('a back office that speaks faster than the page reads has to wait, and nothing of it is lost', async () => {
  const office = new WebSocketServer({ port: 0, host: '127.0.0.1' });
  await once(office, 'listening');
  const { port } = office.address() as AddressInfo;
  const service = new BackOfficeLineService(new Holdings(), () => `http://127.0.0.1:${port}`);
  // Listened for before the line opens, or the connection could come unheard.
  const connected = once(office, 'connection');
  const line = await service.open();
  const [socket] = (await connected) as [WebSocket];
  await line.opened();

  // Each word has 1,000,000 bytes, just below the line's limit of 1,048,576. Of the 80 MB
  // together, more than 40 must still wait on the sender's side.
  const words = Array.from({ length: 80 }, (_, at) => `${at} `.padEnd(1_000_000));
  for (const word of words) socket.send(word);
  await new Promise((resolve) => setTimeout(resolve, 1000));
  expect(socket.bufferedAmount).toBeGreaterThan(40_000_000);
  for (const word of words) expect(await line.read()).toBe(word);
  await vi.waitFor(() => expect(socket.bufferedAmount).toBe(0));
  line[Symbol.dispose]();
  office.close();
});
