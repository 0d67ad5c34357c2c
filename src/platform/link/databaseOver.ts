import type { DatabaseFile } from '../DatabaseFile';
import { DATABASE_PATH, PASS_HEADER } from './addresses';
import type { DeviceApi } from './DeviceApi';

/** The bytes travel as plain requests: a synchronous one is the only way to wait for the disk within a step. */
export function databaseOver(device: () => DeviceApi, pass: () => string): DatabaseFile {
  function ask(method: 'POST' | 'DELETE', body?: string): void {
    const request = new XMLHttpRequest();
    request.open(method, DATABASE_PATH, false);
    request.setRequestHeader(PASS_HEADER, pass());
    request.send(body);
    if (request.status !== 200) throw new Error(request.responseText);
  }

  return {
    state: async () => device().database.state(),
    compact: async () => device().database.compact(),
    async read() {
      const answer = await fetch(DATABASE_PATH, { headers: { [PASS_HEADER]: pass() } });
      if (!answer.ok) throw new Error(await answer.text());
      return new Uint8Array(await answer.arrayBuffer());
    },
    write: (piece) => ask('POST', JSON.stringify(piece)),
    abandon: () => ask('DELETE'),
  };
}
