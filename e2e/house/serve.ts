import { subscribe } from 'node:diagnostics_channel';
import { mkdirSync } from 'node:fs';
import type { Socket } from 'node:net';
import { join } from 'node:path';
import sirv from 'sirv';
import { buildPage } from '../../device/buildPage';
import { serveRegister } from '../../device/serveRegister';

/**
 * A register as its user starts it, on an address of its own, with a printer on its serial port and a cable to the other
 * registers: SIGUSR2 pulls it, and the next one plugs it in again.
 */
const [dataFolder = '', address = '', printer] = process.argv.slice(2);
const ROOT = join(import.meta.dirname, '../..');
const MESH_PORT = 8301;

const sockets = new Set<Socket>();
let isPulled = false;
function breakLinks(): void {
  for (const socket of sockets)
    if (isPulled && [socket.localPort, socket.remotePort].includes(MESH_PORT)) socket.destroy();
}
for (const side of ['net.client.socket', 'net.server.socket'])
  subscribe(side, (message) => {
    const { socket } = message as { socket: Socket };
    sockets.add(socket);
    socket.on('connect', breakLinks).on('close', () => sockets.delete(socket));
    breakLinks();
  });
process.on('SIGUSR2', () => {
  isPulled = !isPulled;
  breakLinks();
});

mkdirSync(dataFolder, { recursive: true });
buildPage(ROOT);
const files = sirv(join(ROOT, 'dist'), { etag: true, dev: true });
const register = await serveRegister({
  dataFolder,
  address,
  port: 0,
  network: address,
  page: () => files,
  peripherals: { serialFileOf: (name) => (name === '/dev/ttyS0' ? printer : undefined) },
});
console.log(`${register.address}\n${register.guestAddress}`);
