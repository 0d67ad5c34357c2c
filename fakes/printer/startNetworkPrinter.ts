import { once } from 'node:events';
import { type AddressInfo, createServer, type Socket } from 'node:net';
import { ownAddress } from '../ownNetwork';

/** A printer on the network: keeps the bytes of each connection, in hexadecimal, once it has ended. */
export async function startNetworkPrinter({
  host = ownAddress(),
  port = 9100,
  onData = (_socket: Socket, _received: Buffer): void => {},
  /** Told of everything that came over a connection, once it has ended. */
  onJob = (_received: Buffer): void => {},
  /** Refuses everybody else while it is connected, as many printers do. */
  isSingle = false,
  /** Leaves it to the other side to close connections. */
  neverCloses = false,
} = {}) {
  const jobs: string[] = [];
  const sockets = new Set<Socket>();
  let isStopped = false;
  const server = createServer({ allowHalfOpen: neverCloses }, (socket) => {
    let received = Buffer.alloc(0);
    sockets.add(socket);
    if (isSingle) {
      server.close();
      socket.on('close', () => !isStopped && server.listen(bound, host));
    }
    socket.on('data', (bytes) => {
      received = Buffer.concat([received, bytes]);
      onData(socket, received);
    });
    socket.on('error', () => {});
    socket.on('close', () => {
      sockets.delete(socket);
      jobs.push(received.toString('hex'));
      onJob(received);
      server.emit('job');
    });
  }).listen(port, host);
  await once(server, 'listening');
  const { port: bound } = server.address() as AddressInfo;
  return {
    host,
    port: bound,
    jobs,
    /** Waits until this many connections have ended. */
    async ended(count: number): Promise<string[]> {
      while (jobs.length < count) await once(server, 'job');
      return jobs;
    },
    async stop() {
      isStopped = true;
      const isOver = server.listening || sockets.size > 0 ? once(server, 'close') : undefined;
      for (const socket of sockets) socket.destroy();
      server.close();
      await isOver;
    },
  };
}
