import Database from 'better-sqlite3';
import { expect, test, vi } from 'vitest';
import { expectConsole } from '../../testing/expectConsole';
import { MemoryDatabase } from './MemoryDatabase';

expectConsole('[data] A piece of the database could not be read');

test('a piece for which there is no memory is a failed read, and is read again later', async () => {
  const file = new Database(':memory:');
  file.exec(`CREATE TABLE "notes" ("text" TEXT)`);
  const texts = Array.from({ length: 60 }, (_, i) => `${i}`.repeat(2000));
  for (const text of texts) file.prepare('INSERT INTO "notes" VALUES (?)').run(text);
  const bytes = new Uint8Array(file.serialize());
  const read = vi.fn((at: number, length: number) => bytes.slice(at, at + length));
  const memory = await MemoryDatabase.loadHeld({
    size: bytes.length,
    read,
    readLater: async (at, length) => read(at, length),
  });
  const noRoom = () => {
    throw new RangeError('Array buffer allocation failed');
  };
  const rows = () => memory.rows('SELECT "text" FROM "notes"').flat();

  read.mockImplementationOnce((at, length) => Object.assign(bytes.slice(at, at + length), { slice: noRoom }));
  expect(rows).toThrow('disk I/O error');
  expect(rows()).toEqual(texts);
  memory.close();
});
