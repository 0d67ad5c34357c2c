/*
 * Checks how the database file is read over a stubbed fetch: once whole and larger than one buffer
 * may be, and once as a single piece whose place, length and countersign must all fit the request.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { COUNTERSIGN_HEADER, PIECE_HEADER } from './addresses';
import { checksumOf } from './checksumOf';
import { databaseOver } from './databaseOver';
import { heldFileOver } from './heldFileOver';

afterEach(() => vi.unstubAllGlobals());

test('a file of more than 2 GB arrives in a browser that fills no more at once', async () => {
  const size = 2.5 * 2 ** 30;
  const read = async (value: Uint8Array) => {
    // 2.5 GiB exceed this limit, so the file has to be read into several smaller buffers.
    if (value.length >= 2 ** 31) throw new RangeError('The size exceeds the supported range');
    // The end is never reported: reading must stop by the announced length.
    return { value, done: false };
  };
  const headers = new Headers({ 'Content-Length': `${size}` });
  vi.stubGlobal('fetch', async () => ({ ok: true, headers, body: { getReader: () => ({ read }) } }));

  const database = databaseOver(
    () => {
      throw new Error('Not needed');
    },
    () => ({ pass: '', countersign: '' }),
  );
  expect((await database.read()).length).toBe(size);
});

test.each([
  ['as it was asked for', 8192, 4096, 'ours', true],
  ['from another place', 4096, 4096, 'ours', false],
  ['cut off', 8192, 2048, 'ours', false],
  ['from another program', 8192, 4096, 'theirs', false],
])('a piece of the file that comes %s', async (_, at, length, countersign, isTaken) => {
  const sent = new Uint8Array(4096).map((_, i) => i);
  // The proof is for all 4096 bytes at the place named, so each failing case differs from the good
  // one in a single respect.
  const proof = `${at} 4096 ${checksumOf(at, sent)}`;
  const answer = new Response(sent.slice(0, length), {
    headers: { [COUNTERSIGN_HEADER]: countersign, [PIECE_HEADER]: proof },
  });
  vi.stubGlobal('fetch', async () => answer);
  const held = heldFileOver({ name: 'held', size: 16384 }, () => ({ pass: '', countersign: 'ours' }));
  const taken = held.readLater(8192, 4096);
  if (isTaken) expect(await taken).toEqual(sent);
  else await expect(taken).rejects.toThrow('did not arrive whole');
});
