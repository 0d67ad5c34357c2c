/*
 * Starts a process that reads the database, and passes on what it prints as the content of a
 * document. The counts come separately, as a message, and go into the object that was returned at
 * the start.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { DocumentPart } from '../../src/platform/Files';
import type { Holdings } from '../Holdings';

const READER = join(import.meta.dirname, 'readRecords.ts');
const TYPESCRIPT = pathToFileURL(createRequire(import.meta.url).resolve('tsx')).href;

/** A document with records of the database file, and how many there are once it has been read to its end. */
export function recordsDocument(database: string, parts: readonly DocumentPart[], holdings: Holdings) {
  const reader = fork(READER, {
    execArgv: ['--import', TYPESCRIPT],
    stdio: ['ignore', 'pipe', 'pipe', 'ipc'],
  });
  const letGo = holdings.hold(() => reader.kill());
  // Listened for from the start, since the exit may come before `content` gets to wait for it.
  const ended = once(reader, 'exit');
  const counts: Record<string, number> = {};
  const told = new Promise<void>((resolve) => {
    reader.once('message', (found) => {
      Object.assign(counts, found);
      resolve();
    });
  });
  let complaint = '';
  // Also keeps the pipe empty; a full one could block the reader.
  reader.stderr!.on('data', (text) => {
    complaint += text;
  });
  reader.send({ path: database, parts });

  async function* content(): AsyncGenerator<Uint8Array> {
    try {
      yield* reader.stdout!;
      const [code] = await ended;
      if (code !== 0) throw new Error(`The database could not be read: ${complaint.slice(0, 2000)}`);
      // Awaited only after a good exit: a reader that failed may never send its counts.
      await told;
    } finally {
      await letGo();
    }
  }
  return { content: content(), counts };
}
