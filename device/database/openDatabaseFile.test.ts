/*
 * Exercises the database file on real SQLite files in a folder made for each test and removed
 * after it. Writes go in as pieces of transactions, and the results are read over a separate
 * connection, which sees only what is committed. Other programs are played by a second connection
 * that reads or empties the log, and a lack of disk space by a page limit or a child process that
 * may not let files grow.
 */
import { execFileSync } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { DatabasePiece } from '../../src/platform/DatabaseFile';
import { expectConsole } from '../../src/testing/expectConsole';
import { temporaryFolder } from '../testing/temporaryFolder';
import { openDatabaseFile } from './openDatabaseFile';

let folder: string;
let path: string;
let file: ReturnType<typeof openDatabaseFile>;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'database-'));
  path = join(folder, 'register.db');
  file = openDatabaseFile(path);
  // UNIQUE gives the tests an easy way to make a statement fail: the same text twice.
  run('CREATE TABLE "note" ("text" TEXT NOT NULL UNIQUE) STRICT');
});
afterEach(() => {
  file.close();
  rmSync(folder, { recursive: true });
});

/**
 * A piece that is first and last at once is a transaction of its own.
 */
const whole = { first: true, last: true };

function run(...statements: string[]) {
  // A run is the place of its statement followed by the values; two statements without values give
  // [[0], [1]].
  file.write({ ...whole, statements, runs: statements.map((_, place) => [place]) });
}

/**
 * One statement serves all texts: 'a' and 'b' become the runs [0, 'a'] and [0, 'b'].
 */
function add(texts: string[], piece: Pick<DatabasePiece, 'first' | 'last'> = whole) {
  file.write({
    ...piece,
    statements: ['INSERT INTO "note" VALUES (?)'],
    runs: texts.map((text) => [0, text]),
  });
}

/** What somebody else finds in the file, as after a restart. */
function stored(): string[] {
  const reader = new Database(path, { readonly: true });
  const texts = reader.prepare('SELECT "text" FROM "note" ORDER BY "text"').pluck().all();
  reader.close();
  return texts as string[];
}

test('a transaction in pieces counts with its last piece', () => {
  add(['a'], { first: true, last: false });
  expect(stored()).toEqual([]);
  add(['b'], { first: false, last: true });
  expect(stored()).toEqual(['a', 'b']);
});

test('nothing is left of a transaction that fails, is abandoned or loses its page', () => {
  add(['a'], { first: true, last: false });
  // The 'a' of the first piece is still in the open transaction, so the second one violates UNIQUE
  // and takes 'b' down with it.
  expect(() => add(['b', 'a'], { first: false, last: true })).toThrow('UNIQUE');
  // A piece that isn't the first finds no transaction any more. It must be refused, or 'c' would
  // be stored without what belonged before it.
  expect(() => add(['c'], { first: false, last: true })).toThrow('dropped');

  add(['d'], { first: true, last: false });
  file.abandon();
  // Never gets its last piece; the next first piece drops it, so 'f' is stored without 'e'.
  add(['e'], { first: true, last: false });
  add(['f']);
  expect(stored()).toEqual(['f']);

  add(['g'], { first: true, last: false });
  // Closing drops the open transaction. The cleanup closes the file once more, so a second close
  // has to be harmless.
  file.close();
  expect(stored()).toEqual(['f']);
});

test('a full disk refuses a transaction whole, and takes it when there is room again', () => {
  // About 400,000 bytes, while 20 pages of 4096 bytes hold 81,920.
  const large = Array.from({ length: 100 }, (_, i) => `${i}`.padEnd(4000, '.'));
  run('PRAGMA max_page_count = 20');
  expect(() => add(large)).toThrow('full');
  expect(stored()).toEqual([]);
  add(['small']);
  run('PRAGMA max_page_count = 100000');
  add(large);
  // The hundred large texts and the small one.
  expect(stored()).toHaveLength(101);
});

test.each(['after a clean stop', 'after a kill'])('all is read on a full disk, %s', async (stop) => {
  add(['a'.repeat(5000)]);
  const copy = temporaryFolder();
  // Without the close, the copy is taken from a file in use, with its log still beside it, as a
  // kill would leave it.
  if (stop === 'after a clean stop') file.close();
  cpSync(folder, copy, { recursive: true });

  // A file that may not grow meets the same errors as a disk without room.
  const read = `
    import { openDatabaseFile } from './device/database/openDatabaseFile.ts';
    const file = openDatabaseFile(process.argv[1]);
    // It can’t be made to stand still either, and says so.
    if (file.hold()) throw new Error('There was room');
    const { size, slices } = file.content();
    const whole = Buffer.concat(await slices.toArray());
    console.log(whole.length === size, whole.includes('a'.repeat(4000)));`;
  // The shell takes the first word after the script as $0, here Node itself, and the rest as its
  // arguments. With exec, Node replaces the shell and keeps the limit on file size.
  const full = ['-c', 'ulimit -f 1 && exec "$0" "$@"', process.execPath];
  const node = ['--import', 'tsx', '--input-type=module', '-e', read, join(copy, 'register.db')];
  // The first word says that the announced size is the real one, the second that the text is
  // there. A text of 5000 doesn't fit a page of 4096 and is split, so the child looks for a run of
  // 4000.
  expect(execFileSync('sh', [...full, ...node], { encoding: 'utf8', stdio: 'pipe' })).toBe('true true\n');
});

test('compacting gives back the space of deleted data', async () => {
  add(Array.from({ length: 1000 }, (_, i) => `${i}`.padEnd(1000, '.')));
  // The dot is literal, so of the 1000 texts only number 1 stays; 10 and 100 have a digit in its
  // place.
  run(`DELETE FROM "note" WHERE "text" NOT LIKE '1.%'`);
  const before = await file.state();
  expect(before.used).toBeLessThan(before.total / 2);
  await file.compact();
  const after = await file.state();
  expect(after.total).toBe(after.used);
  // Also shows that the result has reached the file itself and isn't waiting in the log.
  expect(statSync(path).size).toBe(after.total);
  expect(stored()).toHaveLength(1);
});

test('only this account reads the file and what SQLite puts beside it', () => {
  add(['a']);
  const names = readdirSync(folder);
  // Makes sure that there is something beside the database file; otherwise the next check would
  // prove less than it says.
  expect(names.length).toBeGreaterThan(1);
  // The mask keeps the rights of the group and of others: 0o644 would leave 0o044 and be listed,
  // 0o600 leaves nothing.
  expect(names.filter((name) => statSync(join(folder, name)).mode & 0o077)).toEqual([]);
});

test('a file that is held stands still while sales go on, and has them when it is held again', () => {
  const read = ({ name, size }: { name: string; size: number }) => file.piece(name, 0, size);
  add(['a'.repeat(9000)]);
  const held = file.hold()!;
  const before = read(held);
  add(['b'.repeat(9000)]);
  const other = new Database(path, { timeout: 1 });
  // Would bring the new text into the file and empty the log, were it not for the read transaction
  // of the hold.
  other.pragma('wal_checkpoint(TRUNCATE)');
  other.close();
  expect(read(held).equals(before)).toBe(true);

  // A new hold takes the place of the one before, whose name is refused from then on.
  const next = file.hold()!;
  expect(read(next).includes('b'.repeat(4000))).toBe(true);
  expect(() => read(held)).toThrow('moved on');
});

test.each(['before', 'after'])(
  'a program that has read the file since %s the last sale is in nobody’s way',
  async (since) => {
    const other = new Database(path, { timeout: 1 });
    // BEGIN alone reads nothing yet; the SELECT fixes the state this program sees, and it keeps
    // that until its COMMIT.
    const look = () => other.exec('BEGIN; SELECT 1 FROM "note"');
    add(['a'.repeat(9000)]);
    // Its view then ends at 'a', so the log can't be brought into the file beyond that point and
    // 'b' has to be read from the log.
    if (since === 'before') look();
    add(['b'.repeat(9000)]);
    if (since === 'after') look();

    // Bytes 18 and 19 of an SQLite file say whether it uses a write-ahead log. Setting both to 1
    // lets the bytes be opened in memory without one; the buffer itself is changed.
    const textsIn = (bytes: Buffer) => {
      // Alone it has no log.
      const copy = new Database(Buffer.from(bytes.fill(1, 18, 20)));
      const texts = copy.prepare('SELECT substr("text", 1, 1) FROM "note" ORDER BY 1').pluck().all();
      expect(copy.pragma('integrity_check', { simple: true })).toBe('ok');
      copy.close();
      return texts;
    };
    const whole = file.content();
    expect(textsIn(Buffer.concat(await whole.slices.toArray()))).toEqual(['a', 'b']);
    const held = file.hold()!;
    const read = () => textsIn(file.piece(held.name, 0, held.size));
    expect(read()).toEqual(['a', 'b']);
    // From here only the hold itself keeps the log from being emptied, and the new text must not
    // show in it.
    other.exec('COMMIT');
    add(['c'.repeat(90_000)]);
    other.pragma('wal_checkpoint(TRUNCATE)');
    expect(read()).toEqual(['a', 'b']);
    other.close();
  },
);

test('other programs see the file in use, also after a reading that was cut short', async () => {
  add(['a'.repeat(3_000_000)]);
  const { slices } = file.content();
  // Stops the reading after it has begun and long before the 3 MB are through.
  await once(slices, 'readable');
  await once(slices.destroy(), 'close');
  // Linux lists each lock with its process and inode. A process loses its POSIX locks on a file as
  // soon as it closes any descriptor of it, so a reading that closed its own would take SQLite's
  // lock away.
  const held = new RegExp(` ${process.pid} \\S+:${statSync(path).ino} `);
  expect(readFileSync('/proc/locks', 'utf8')).toMatch(held);
});

test('damage in the middle of the file is found while it is in use', async () => {
  add(Array.from({ length: 1000 }, (_, i) => `${i}`.padEnd(100, '.')));
  expect(await file.isWhole()).toBe(true);
  file.close();
  const whole = readFileSync(path);
  // Overwrites the 13th and 14th page, bytes 49,152 to 57,343, well inside more than 100,000 bytes
  // of texts. The start stays intact, so the file still opens and tells its size.
  writeFileSync(path, whole.fill('x', 12 * 4096, 14 * 4096));
  file = openDatabaseFile(path);
  expect((await file.state()).total).toBe(whole.length);
  expect(await file.isWhole()).toBe(false);
});

test('a file that is no database is reported and left as it is', async () => {
  const other = join(folder, 'other.db');
  writeFileSync(other, 'something else '.repeat(100));
  // Opening doesn't throw; the first question does.
  const opened = openDatabaseFile(other);
  await expect(opened.state()).rejects.toThrow('not a database');
  opened.close();
  expect(readFileSync(other, 'utf8')).toBe('something else '.repeat(100));
});

test('a question that fails tells the page no command line', async () => {
  // The details go to the console alone. The pattern below is anchored at both ends, so nothing
  // may be added to the sentence the page gets.
  expectConsole(/could not be read apart: .*no such table/s);
  await expect(file.ids('SELECT "id" FROM "none"', [])).rejects.toThrow(
    /^The database file could not be read$/,
  );
});
