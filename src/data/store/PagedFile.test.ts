/*
 * Runs real SQLite files through `MemoryDatabase` with no device behind them. Each test fills a
 * database with better-sqlite3, serializes it and hands the bytes over as a held file, whose
 * `read` answers at once and whose `readLater` answers by a promise. The tests then check the rows
 * that come back, and where it matters what was read to get them or what was said in the console.
 */
import Database from 'better-sqlite3';
import { expect, test, vi } from 'vitest';
import { wait } from '../../platform/time/wait';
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

  // The bytes arrive, but copying them in `#keep` throws, as when memory is short. That must come
  // out as SQLite's failed read. Nothing was kept, so the next question fetches the piece again.
  read.mockImplementationOnce((at, length) => Object.assign(bytes.slice(at, at + length), { slice: noRoom }));
  expect(rows).toThrow('disk I/O error');
  expect(rows()).toEqual(texts);
  memory.close();
});

test('a page takes the database up anew as often as it wants to', async () => {
  const bytes = new Uint8Array(
    new Database(':memory:').exec('CREATE TABLE "notes" ("text" TEXT)').serialize(),
  );
  const read = (at: number, length: number) => bytes.slice(at, at + length);
  // The file is far shorter than one run, so all that can be asked for later begins at 0 and ends
  // with the file.
  const held = { size: bytes.length, read, readLater: async () => bytes };
  let memory = await MemoryDatabase.loadHeld(held);
  // SQLite's file system keeps no more than 4,096 files open.
  for (let i = 0; i < 4200; i++) {
    const before = memory;
    memory = before.renewed(held);
    // The old one is closed after the new one was made from it. If each round left a file open,
    // the loop would reach the limit.
    before.close();
  }
  expect(memory.rows('SELECT * FROM "notes"')).toEqual([]);
  memory.close();
});

test('whoever goes through the file step by step waits for its beginning only: the rest comes between the steps', async () => {
  const file = new Database(':memory:');
  file.exec(`CREATE TABLE "notes" ("text" TEXT)`);
  const insert = file.prepare('INSERT INTO "notes" VALUES (?)');
  // Two rows fill a page of 4,096 bytes, so this makes some 3,000 pages, or about 12 runs.
  for (let i = 0; i < 6000; i++) insert.run('x'.repeat(2000));
  const bytes = new Uint8Array(file.serialize());
  const part = (at: number, length: number) => bytes.slice(at, at + length);
  // Counts what the page stands still for: `readLater` goes to `part` directly and stays out of
  // the sum.
  const read = vi.fn(part);
  const memory = await MemoryDatabase.loadHeld({
    size: bytes.length,
    read,
    readLater: async (at, length) => part(at, length),
  });
  let texts = 0;
  for (let from = 1; from <= 6000; from += 100) {
    texts += memory.rows('SELECT "text" FROM "notes" WHERE rowid BETWEEN ? AND ?', [from, from + 99]).length;
    // Timers run here, and `#tidy` asks for the run that is expected next. Without the pause
    // nothing could come between the steps.
    await wait(1);
  }
  expect(texts).toBe(6000);
  const waitedFor = read.mock.calls.reduce((sum, [, length]) => sum + length, 0);
  expect(waitedFor).toBeLessThan(bytes.length / 3);
  memory.close();
});

test('a question that misses its index in a large database is named in the console', async () => {
  const said = expectConsole('Does it miss an index? SELECT count(*) FROM "notes"');
  const file = new Database(':memory:');
  file.exec(`CREATE TABLE "notes" ("text" TEXT, "more" TEXT)`);
  const insert = file.prepare('INSERT INTO "notes" VALUES (?, ?)');
  for (let i = 0; i < 12_000; i++) insert.run(`${i}`, 'x'.repeat(3000));
  const bytes = new Uint8Array(file.serialize());
  const read = (at: number, length: number) => bytes.slice(at, at + length);
  const held = {
    size: bytes.length,
    read,
    readLater: async (at: number, length: number) => read(at, length),
  };
  const memory = await MemoryDatabase.loadHeld(held);
  expect(memory.row('SELECT count(*) FROM "notes" WHERE "text" = ?', ['7'])).toEqual([1]);
  // Rowids begin at 1, so row 9 holds "8". It is found by its key and must not add a second
  // message.
  expect(memory.row('SELECT "text" FROM "notes" WHERE rowid = 9')).toEqual(['8']);
  expect(said).toHaveLength(1);
  memory.close();
});
