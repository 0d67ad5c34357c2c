import { type ChildProcess, execFile } from 'node:child_process';
import { chmodSync, closeSync, openSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import Database, { type Statement } from 'better-sqlite3';
import type { DatabaseFile } from '../../src/platform/DatabaseFile';
import { FileHold } from './FileHold';
import { FileImage } from './FileImage';

const PREPARED_AT_MOST = 1000;
/** What a large import leaves of the write-ahead log, in bytes. */
const LOG_AT_MOST = 32 * 1024 * 1024;
/** From so many pages in the log on SQLite brings them into the file by itself, as it always does. */
const TIDIED_FROM = 1000;
const SLICE = 1024 * 1024;
/** In kilobytes. */
const DRAFT_CACHE = 256 * 1024;
/** SQLite's usual unit, in which the page reads a file that stands still. */
const PAGE = 4096;
const CHECK = join(import.meta.dirname, 'checkDatabaseFile.mjs');
const ASK = join(import.meta.dirname, 'askDatabaseFile.mjs');
/** So many milliseconds the register waits for another program that uses the file. */
const PATIENCE = 1000;
/** Without a sale for so many milliseconds nobody is likely to be waiting. */
const PAUSE = 1000;

export type OpenFile = Omit<DatabaseFile, 'read' | 'hold' | 'copy'> & {
  /** The whole file, in slices because it may be large. */
  content(): { readonly size: number; readonly slices: Readable };
  /** Lets the file stand still for `piece`, in place of an earlier time; null where the disk has no room for that. */
  hold(): Pick<FileHold, 'name' | 'size'> | null;
  /** Whether the file stands still under this name. */
  holds(name: string): boolean;
  /** Bytes of the file that stands still under this name. */
  piece(name: string, at: number, length: number): Buffer;
  /** Writes to another file what this one and its log hold. */
  copyTo(path: string): void;
  /** Who still reads it is ended, unless they may go on. */
  close(mayGoOn?: boolean): void;
};

type Options = {
  readonly isReadElsewhere?: () => boolean;
  /** Nobody misses what a power cut takes from it. */
  readonly isDraft?: boolean;
};

/** A database file; readable by this account only. The file is made by the first write. */
export function openDatabaseFile(
  path: string,
  { isReadElsewhere = () => false, isDraft = false }: Options = {},
): OpenFile {
  // Closing any descriptor of the file ends all locks that this process has on it, SQLite's too. Then another program
  // takes itself for the only one, and deletes the log. So this one serves every read, and stays open until the end.
  const descriptor = openSync(path, 'a+', 0o600);
  chmodSync(path, 0o600);
  const database = open(path);
  const prepared = new Map<string, Statement>();
  let isSetUp = false;
  let tidying: NodeJS.Timeout | undefined;
  const readers = new Set<ChildProcess>();
  let held: FileHold | undefined;

  const number = (pragma: string) => database.pragma(pragma, { simple: true }) as number;

  function statement(sql: string): Statement {
    let found = prepared.get(sql);
    if (!found) {
      if (prepared.size >= PREPARED_AT_MOST) prepared.clear();
      found = database.prepare(sql);
      prepared.set(sql, found);
    }
    return found;
  }

  function abandon(): void {
    if (database.inTransaction) database.exec('ROLLBACK');
  }

  function setUp(): void {
    if (isSetUp) return;
    // With a write-ahead log a commit costs one synchronisation of the disk; "full" makes it wait for that one.
    database.pragma('journal_mode = WAL');
    database.pragma(`synchronous = ${isDraft ? 'OFF' : 'FULL'}`);
    database.pragma(`journal_size_limit = ${LOG_AT_MOST}`);
    // Many years of records come at once, and their ids lead all over the indexes.
    if (isDraft) database.pragma(`cache_size = -${DRAFT_CACHE}`);
    isSetUp = true;
  }

  function begin(): void {
    clearTimeout(tidying);
    abandon();
    setUp();
    database.exec('BEGIN IMMEDIATE');
  }

  function letGo(): void {
    if (!held) return;
    held.end();
    held = undefined;
    database.pragma(`wal_autocheckpoint = ${TIDIED_FROM}`);
  }

  /** Brings the write-ahead log into the file. Left to SQLite, every seventh sale or so would wait for that. */
  function tidy(): void {
    try {
      database.pragma('wal_checkpoint');
    } catch (error) {
      // The log holds everything, and grows until there is room again.
      console.error('The database log could not be brought into its file:', error);
    }
  }

  /** What comes after most was deleted would lie scattered, and be fetched several times as long. */
  function gather(): void {
    try {
      database.exec('VACUUM');
    } catch (error) {
      console.error('There was no room to gather what is left in the database:', error);
    }
  }

  /** Leaves the log empty, unless the disk is full or another program reads the file. The page is waiting. */
  function emptyLog(): void {
    database.pragma('busy_timeout = 0');
    try {
      database.pragma('wal_checkpoint(TRUNCATE)');
    } catch (error) {
      console.error('The database log could not be brought into its file:', error);
    } finally {
      database.pragma(`busy_timeout = ${PATIENCE}`);
    }
  }

  /** In a process of its own: ended early, a thread would take the register with it. */
  const readApart = (program: string, question = '') =>
    new Promise<string>((resolve, reject) => {
      const options = { maxBuffer: Number.POSITIVE_INFINITY };
      const reader = execFile(process.execPath, [program, path], options, (error, answer) => {
        readers.delete(reader);
        if (!error) resolve(answer);
        // Who has closed the file waits for no answer.
        else if (!reader.killed) {
          // It names folders and stands on the screen otherwise.
          console.error('The database file could not be read apart:', error);
          reject(new Error('The database file could not be read'));
        }
      });
      readers.add(reader);
      // One that ends before it has read the question tells why by itself.
      reader.stdin!.on('error', () => {}).end(question);
    });

  function imageNow(): FileImage {
    const [{ log }] = database.pragma('wal_checkpoint(NOOP)') as [{ log: number }];
    return new FileImage(path, descriptor, log);
  }

  function* slicesOf(image: FileImage): Generator<Buffer> {
    try {
      for (let at = 0; at < image.size; at += SLICE) {
        if (!database.open) throw new Error('The database file is closed');
        yield image.read(at, Math.min(SLICE, image.size - at));
      }
    } finally {
      image.close();
    }
  }

  return {
    async state() {
      const pageSize = number('page_size');
      const pages = number('page_count');
      const free = number('freelist_count');
      return {
        total: pages * pageSize,
        used: (pages - free) * pageSize,
        version: number('user_version'),
        log: statSync(`${path}-wal`, { throwIfNoEntry: false })?.size ?? 0,
        isRead: readers.size > 0 || isReadElsewhere(),
      };
    },

    async compact() {
      letGo();
      database.exec('VACUUM');
      database.pragma('wal_checkpoint(TRUNCATE)');
    },

    isWhole: async () => (await readApart(CHECK)) === 'true',

    ids: (sql, values) => readApart(ASK, JSON.stringify({ sql, values })),

    content() {
      letGo();
      abandon();
      emptyLog();
      const image = imageNow();
      return { size: image.size, slices: Readable.from(slicesOf(image)) };
    },

    hold() {
      letGo();
      abandon();
      clearTimeout(tidying);
      try {
        // While the file stands still, nobody can write to it without a log.
        setUp();
        if (number('page_size') !== PAGE) return null;
        if (isDraft && number('freelist_count') > number('page_count') / 2) gather();
        emptyLog();
        held = new FileHold(path, imageNow);
        // In vain as long as that lasts, and each sale would sort the whole log for it first.
        database.pragma('wal_autocheckpoint = 0');
      } catch (error) {
        console.error('The database file can’t be read in pieces:', error);
      }
      return held ? { name: held.name, size: held.size } : null;
    },

    holds: (name) => held?.name === name,

    piece(name, at, length) {
      if (held?.name !== name) throw new Error('The database file has moved on');
      return held.read(at, length);
    },

    write({ first, statements, runs, last }) {
      if (first) begin();
      else if (!database.inTransaction) throw new Error('The transaction was dropped');
      try {
        for (const [place, ...values] of runs) statement(statements[place]!).run(values);
        if (!last) return;
        database.exec('COMMIT');
        if (!held) tidying = setTimeout(tidy, PAUSE).unref();
      } catch (error) {
        abandon();
        throw error;
      }
    },

    abandon,

    copyTo(target) {
      const copy = openSync(target, 'wx', 0o600);
      try {
        for (const slice of slicesOf(imageNow())) writeFileSync(copy, slice);
      } finally {
        closeSync(copy);
      }
    },

    close(mayGoOn = false) {
      if (!database.open) return;
      if (!mayGoOn) for (const reader of readers) reader.kill();
      clearTimeout(tidying);
      abandon();
      letGo();
      database.close();
      closeSync(descriptor);
    },
  };
}

/** On a full disk there is no room for what SQLite shares with other readers of the file: then there are none. */
function open(path: string): Database.Database {
  const database = new Database(path, { timeout: PATIENCE });
  try {
    database.pragma('schema_version');
  } catch (error) {
    if (!/SHM|CANTOPEN/.test(String((error as { code?: string }).code))) return database;
    database.close();
    const alone = new Database(path, { timeout: PATIENCE });
    alone.pragma('locking_mode = EXCLUSIVE');
    return alone;
  }
  return database;
}
