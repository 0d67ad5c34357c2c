/*
 * Checks on real files how a copy of the register's database takes the file's place. Each test
 * starts with one open register that holds the note 'old', and most write SQL to it or to its
 * copy. The result is read through a separate connection and from a duplicate of the folder that
 * is opened afresh, as after a sudden end. A copy goes through begin, writes, finish and replace
 * in this order, and the tests interrupt or disturb that path.
 */
import fs, {
  cpSync,
  existsSync,
  readdirSync,
  renameSync,
  rmSync,
  truncateSync,
  writeFileSync,
} from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { NO_ROOM } from '../../src/platform/Files';
import { expectConsole } from '../../src/testing/expectConsole';
import { recordsDocument } from '../files/recordsDocument';
import { Holdings } from '../Holdings';
import { temporaryFolder } from '../testing/temporaryFolder';
import { openRegisterDatabase } from './openRegisterDatabase';

let folder: string;
let path: string;
let file: ReturnType<typeof openRegisterDatabase>;

beforeEach(() => {
  folder = temporaryFolder();
  path = join(folder, 'register.db');
  file = openRegisterDatabase(path);
  run(file, 'CREATE TABLE "note" ("text" TEXT)');
  run(file, `INSERT INTO "note" VALUES ('old')`);
});
afterEach(() => file.close());

type Writer = Pick<typeof file, 'write'>;
/**
 * One whole transaction: `first` begins it and `last` commits it. The run [0] names the statement
 * at place 0 and binds no values.
 */
const run = (to: Writer, sql: string) =>
  to.write({ first: true, statements: [sql], runs: [[0]], last: true });

function notes(database = new Database(path, { readonly: true })): string[] {
  const texts = database.prepare('SELECT "text" FROM "note"').pluck().all();
  database.close();
  return texts as string[];
}

/** What a start finds when everything ended at this moment. */
function afterKill(change = (_path: string) => {}): string[] {
  const copy = temporaryFolder();
  cpSync(folder, copy, { recursive: true });
  const there = join(copy, 'register.db');
  change(there);
  openRegisterDatabase(there).close();
  // Opening removes a draft or finishes an exchange, and closing brings the log into the file, so
  // nothing may be left beside it.
  expect(readdirSync(copy)).toEqual(['register.db']);
  return notes(new Database(there));
}

test('a copy counts from one moment on, whatever ends the device', () => {
  const { copy } = file;
  copy.begin();
  run(copy, `UPDATE "note" SET "text" = 'new'`);
  run(copy, `INSERT INTO "note" VALUES ('newer')`);
  expect([notes(), afterKill()]).toEqual([['old'], ['old']]);
  copy.finish();
  expect([notes(), afterKill()]).toEqual([['old'], ['old']]);
  // The old file's log is still there, and must not be taken for the new one's.
  expect(existsSync(`${path}-wal`)).toBe(true);
  // As if the end came between the two renames in replace(): the second name alone makes the copy
  // count, and the next opening finishes the exchange.
  expect(afterKill((there) => renameSync(`${there}-draft`, `${there}-finished`))).toEqual(['new', 'newer']);
  copy.replace();
  run(file, `INSERT INTO "note" VALUES ('newest')`);
  expect([notes(), afterKill()]).toEqual([
    ['new', 'newer', 'newest'],
    ['new', 'newer', 'newest'],
  ]);
});

test('a copy that was dropped, that lacks a sale, or that another page knows nothing of, never takes the file’s place', () => {
  const { copy } = file;
  // hold() on the file drops the copy first. The third round does nothing, so there the write that
  // follows finds the copy and drops it.
  for (const end of [copy.drop, () => file.hold(), () => {}]) {
    copy.begin();
    run(copy, 'DELETE FROM "note"');
    copy.finish();
    end();
    run(file, `INSERT INTO "note" VALUES ('more')`);
    // With the draft gone the first rename fails before anything is marked as replaced, so the old
    // file stays in use.
    expect(copy.replace).toThrow('ENOENT');
  }
  expect([notes(), afterKill()]).toEqual([
    ['old', 'more', 'more', 'more'],
    ['old', 'more', 'more', 'more'],
  ]);
});

test('a copy holds what was handed over before anybody asks for it, and tells what it could not take', async () => {
  const { copy } = file;
  const handOver = (sql: string) =>
    copy.writeLater(JSON.stringify({ first: true, statements: [sql], runs: [[0]], last: true }));
  copy.begin();
  // The event loop doesn't turn in between: the second call writes the first piece, and finish()
  // writes the second.
  for (const text of ['a', 'b']) handOver(`INSERT INTO "note" VALUES ('${text}')`);
  copy.finish();
  copy.replace();
  expect(notes()).toEqual(['old', 'a', 'b']);

  copy.begin();
  handOver('INSERT INTO "nothing" VALUES (1)');
  // Now the delayed write runs and fails. The failure is kept, so both calls below throw it.
  await new Promise(setImmediate);
  for (const next of [copy.hold, copy.finish]) expect(next).toThrow('no such table');
});

// The number is the index of the call that fails. Rename 0 gives the copy its second name; rename
// 1 would move it into place, and the next write tries that again. The other two fail while the
// folder is synced, which is only logged.
test.each([
  ['renameSync', 1],
  ['openSync', 0],
  ['fsyncSync', 0],
] as const)('once a copy counts, nobody writes to the old file, whatever fails: %s', (name, after) => {
  expectConsole('names of the database files');
  const { copy } = file;
  copy.begin();
  run(copy, `UPDATE "note" SET "text" = 'new'`);
  copy.finish();
  const works = fs[name] as (...args: unknown[]) => unknown;
  let calls = 0;
  Object.assign(fs, {
    [name](...args: unknown[]) {
      if (calls++ === after) throw new Error('The disk has a bad day');
      return works(...args);
    },
  });
  // Named imports of a built-in module see the changed function only after this.
  syncBuiltinESMExports();
  try {
    copy.replace();
  } catch {
  } finally {
    Object.assign(fs, { [name]: works });
    syncBuiltinESMExports();
  }
  run(file, `INSERT INTO "note" VALUES ('newer')`);
  expect([notes(), afterKill()]).toEqual([
    ['new', 'newer'],
    ['new', 'newer'],
  ]);
});

test('nothing is begun on a disk without room for a copy', () => {
  // It takes no room, however long it is.
  truncateSync(path, 2 ** 43);
  // 2 ** 43 bytes are 8 TiB. begin() compares this length with the free space before it copies
  // anything.
  expect(file.copy.begin).toThrow(NO_ROOM);
  expect(readdirSync(folder)).not.toContain('register.db-draft');
});

test('whoever reads the file when it is exchanged reads on, and takes nothing from the new one', async () => {
  const other = new Database(path);
  other.exec('BEGIN; SELECT * FROM "note"');
  const isWhole = file.isWhole();
  const { copy } = file;
  copy.begin();
  run(copy, `UPDATE "note" SET "text" = 'new'`);
  copy.finish();
  copy.replace();
  run(file, `INSERT INTO "note" VALUES ('newer')`);
  // The last one to leave a file deletes its log.
  expect(notes(other)).toEqual(['old']);
  run(file, `INSERT INTO "note" VALUES ('newest')`);
  expect(afterKill()).toEqual(['new', 'newer', 'newest']);
  // The file was exchanged before the answer came, so ask() put the question again to the new one.
  expect(await isWhole).toBe(true);
});

test('a backup that begins just when the file is exchanged fails, rather than mix both', async () => {
  writeFileSync(`${path}-finished`, '');
  const { content } = recordsDocument(path, ['{}'], new Holdings());
  await expect(content.next()).rejects.toThrow('just been replaced');
  rmSync(`${path}-finished`);
});
