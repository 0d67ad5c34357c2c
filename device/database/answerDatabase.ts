/*
 * Turns each request into one call on the register's database and sends back the result. The order
 * of the checks decides the meaning: after the whole content, every other GET reads a piece of a
 * hold, then come holding and copying, and what remains abandons or writes a transaction. Failures
 * reject the promise and are left to the caller.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { json, text } from 'node:stream/consumers';
import { pipeline } from 'node:stream/promises';
import type { DatabasePiece } from '../../src/platform/DatabaseFile';
import { COPY_PATH, DATABASE_PATH, HELD_PATH, PIECE_HEADER } from '../../src/platform/link/addresses';
import { checksumOf } from '../../src/platform/link/checksumOf';
import type { openRegisterDatabase } from './openRegisterDatabase';

/** Answers the plain requests of the page for its database. */
export async function answerDatabase(
  database: ReturnType<typeof openRegisterDatabase>,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  const { method, url = '' } = request;
  // The browser must not keep a copy of its own.
  response.setHeader('Cache-Control', 'no-store');
  if (url === DATABASE_PATH && method === 'GET') {
    const { size, slices } = database.content();
    response.writeHead(200, { 'Content-Length': size });
    return pipeline(slices, response);
  }
  if (method === 'GET') {
    // What follows the path is split in three: "n/4096/8192" asks the hold n for 8192 bytes from
    // 4096 on.
    const [name = '', at, length] = url.slice(HELD_PATH.length).split('/');
    const piece = database.piece(name, Number(at), Number(length));
    // The checksum takes in the offset too, so right bytes for the wrong place don't pass.
    response.setHeader(PIECE_HEADER, `${at} ${length} ${checksumOf(Number(at), piece)}`);
    return void response.end(piece);
  }
  // Where no hold is possible, the answer is the text null.
  if (url === HELD_PATH) return void response.end(JSON.stringify(database.hold()));
  if (url.startsWith(COPY_PATH)) {
    // The page's write step is answered by writeLater, which takes the body as text; the other
    // steps go by their own names.
    const { writeLater, ...copy } = database.copy;
    const answers: Record<string, () => unknown> = {
      ...copy,
      write: async () => writeLater(await text(request)),
    };
    const answer = await answers[url.slice(COPY_PATH.length)]!();
    return void response.end(JSON.stringify(answer));
  }
  if (method === 'DELETE') database.abandon();
  else database.write((await json(request)) as DatabasePiece);
  response.end();
}
