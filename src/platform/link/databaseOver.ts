import { AnswerLostError } from '../AnswerLostError';
import type { DatabaseFile } from '../DatabaseFile';
import { COPY_PATH, COUNTERSIGN_HEADER, DATABASE_PATH, HELD_PATH, PASS_HEADER, REFUSED } from './addresses';
import type { DeviceApi } from './DeviceApi';
import { type Held, heldFileOver } from './heldFileOver';
import { withRoom } from './withRoom';

export type Signs = { readonly pass: string; readonly countersign: string };

/** A browser fills no more than 2 GB at once. */
const FILLED_AT_MOST = 2 ** 30;

/** The bytes travel as plain requests: a synchronous one is the only way to wait for the disk within a step. */
export function databaseOver(device: () => DeviceApi, signs: () => Signs): DatabaseFile {
  function ask(method: 'POST' | 'DELETE', path: string, body?: string): string {
    const request = new XMLHttpRequest();
    request.open(method, path, false);
    const { pass, countersign } = signs();
    request.setRequestHeader(PASS_HEADER, pass);
    try {
      request.send(body);
    } catch (error) {
      throw new AnswerLostError('The device did not answer', { cause: error });
    }
    // Whoever else has taken the port of a device that died just now has stored nothing.
    const isOurs = request.getResponseHeader(COUNTERSIGN_HEADER) === countersign;
    if (isOurs && request.status === 200) return request.responseText;
    if (isOurs && request.status === REFUSED) throw new Error(request.responseText);
    // A browser sends again what a broken connection left unanswered, and then gets the answer of a device that
    // knows nothing of the first time.
    throw new AnswerLostError(request.responseText);
  }

  function hold(path: string) {
    const held = JSON.parse(ask('POST', path)) as Held | null;
    return held && heldFileOver(held, signs);
  }

  return {
    state: async () => device().database.state(),
    compact: async () => device().database.compact(),
    isWhole: async () => device().database.isWhole(),
    ids: async (sql, values) => device().database.ids(sql, values),
    async read() {
      const answer = await fetch(DATABASE_PATH, { headers: { [PASS_HEADER]: signs().pass } });
      if (!answer.ok) throw new Error(await answer.text());
      const size = Number(answer.headers.get('Content-Length'));
      const reader = answer.body!.getReader({ mode: 'byob' });
      let file = withRoom(size);
      // Each read takes the buffer, fills some of it and gives it back: a large file is never copied.
      for (let at = 0; at < size; ) {
        const { value, done } = await reader.read(file.subarray(at, at + FILLED_AT_MOST));
        if (done) throw new Error('Only a part of the database file has arrived');
        at += value.length;
        file = new Uint8Array(value.buffer, 0, size);
      }
      return file;
    },
    hold: () => hold(HELD_PATH),
    write: (piece) => void ask('POST', DATABASE_PATH, JSON.stringify(piece)),
    abandon: () => void ask('DELETE', DATABASE_PATH),
    copy() {
      ask('POST', `${COPY_PATH}begin`);
      return {
        hold: () => hold(`${COPY_PATH}hold`),
        write: (piece) => void ask('POST', `${COPY_PATH}write`, JSON.stringify(piece)),
        finish: () => void ask('POST', `${COPY_PATH}finish`),
        replace: () => void ask('POST', `${COPY_PATH}replace`),
        drop: () => void ask('POST', `${COPY_PATH}drop`),
      };
    },
  };
}
