import { once } from 'node:events';
import type { Server } from 'node:net';

/** The real one, also while a test has stopped the clock. */
const later = setTimeout;
const TRIES = 50;

/** Another program that is being started at that moment keeps a port that was just given up for some milliseconds more. */
export async function listenAgain(server: Server, port: number, host: string): Promise<void> {
  for (let left = TRIES; ; left--) {
    server.listen(port, host);
    const error: NodeJS.ErrnoException | null = await once(server, 'listening').then(
      () => null,
      (failure) => failure,
    );
    if (!error) return;
    if (left === 0 || error.code !== 'EADDRINUSE') throw error;
    await new Promise((resolve) => later(resolve, 20));
  }
}
