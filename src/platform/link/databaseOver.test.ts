import { afterEach, expect, test, vi } from 'vitest';
import { databaseOver } from './databaseOver';

afterEach(() => vi.unstubAllGlobals());

test('a file of more than 2 GB arrives in a browser that fills no more at once', async () => {
  const size = 2.5 * 2 ** 30;
  const read = async (value: Uint8Array) => {
    if (value.length >= 2 ** 31) throw new RangeError('The size exceeds the supported range');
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
