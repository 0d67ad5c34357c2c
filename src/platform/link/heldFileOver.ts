import type { HeldFile } from '../DatabaseFile';
import { COUNTERSIGN_HEADER, HELD_PATH, PASS_HEADER, PIECE_HEADER } from './addresses';
import { checksumOf } from './checksumOf';
import type { Signs } from './databaseOver';

export type Held = { readonly name: string; readonly size: number };

/** Every piece proves that it is the one that was asked for: one in a wrong place would be a damaged database. */
export function heldFileOver({ name, size }: Held, signs: () => Signs): HeldFile {
  const pathOf = (at: number, length: number) => `${HELD_PATH}${name}/${at}/${length}`;

  function check(at: number, bytes: Uint8Array, length: number, header: (name: string) => string | null) {
    const isOurs = header(COUNTERSIGN_HEADER) === signs().countersign;
    const proof = `${at} ${length} ${checksumOf(at, bytes)}`;
    if (!isOurs || bytes.length !== length || header(PIECE_HEADER) !== proof)
      throw new Error('A piece of the database file did not arrive whole');
    return bytes;
  }

  return {
    size,
    read(at, length) {
      const request = new XMLHttpRequest();
      request.open('GET', pathOf(at, length), false);
      request.setRequestHeader(PASS_HEADER, signs().pass);
      // A request that is waited for brings nothing but text: here each byte is a character, its code's lower half.
      request.overrideMimeType('text/plain; charset=x-user-defined');
      request.send();
      const { responseText, status } = request;
      if (status !== 200) throw new Error(responseText);
      const bytes = new Uint8Array(responseText.length);
      for (let i = 0; i < bytes.length; i++) bytes[i] = responseText.charCodeAt(i);
      return check(at, bytes, length, (name) => request.getResponseHeader(name));
    },
    async readLater(at, length) {
      const answer = await fetch(pathOf(at, length), { headers: { [PASS_HEADER]: signs().pass } });
      if (!answer.ok) throw new Error(await answer.text());
      const bytes = new Uint8Array(await answer.arrayBuffer());
      return check(at, bytes, length, (name) => answer.headers.get(name));
    },
  };
}
