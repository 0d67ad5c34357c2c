import { chmodSync, closeSync, createReadStream, openSync } from 'node:fs';
import { Readable } from 'node:stream';
import { buffer } from 'node:stream/consumers';
import Database, { type Statement } from 'better-sqlite3';
import type { DatabaseFile } from '../src/platform/DatabaseFile';

const PREPARED_AT_MOST = 1000;
/** What a large import leaves of the write-ahead log, in bytes. */
const LOG_AT_MOST = 32 * 1024 * 1024;
const SLICE = 1024 * 1024;

/** What a page fetches at its start, in slices because it may be large. */
type Streamed = { stream(): Readable };

/** The database file; readable by this account only. The file is made by the first write. */
export function openDatabaseFile(path: string): DatabaseFile & Streamed & { close(): void } {
  closeSync(openSync(path, 'a', 0o600));
  chmodSync(path, 0o600);
  const database = new Database(path);
  const prepared = new Map<string, Statement>();
  let isSetUp = false;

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

  function begin(): void {
    abandon();
    if (!isSetUp) {
      // With a write-ahead log a commit costs one synchronisation of the disk; "full" makes it wait for that one.
      database.pragma('journal_mode = WAL');
      database.pragma('synchronous = FULL');
      database.pragma(`journal_size_limit = ${LOG_AT_MOST}`);
      isSetUp = true;
    }
    database.exec('BEGIN IMMEDIATE');
  }

  function stream(): Readable {
    database.pragma('wal_checkpoint(TRUNCATE)');
    return Readable.from(withoutLog(createReadStream(path, { highWaterMark: SLICE })), { objectMode: false });
  }

  return {
    async state() {
      const pageSize = number('page_size');
      const pages = number('page_count');
      const free = number('freelist_count');
      return { total: pages * pageSize, used: (pages - free) * pageSize, version: number('user_version') };
    },

    async compact() {
      database.exec('VACUUM');
      database.pragma('wal_checkpoint(TRUNCATE)');
    },

    async read() {
      return buffer(stream());
    },

    stream,

    write({ first, statements, runs, last }) {
      if (first) begin();
      else if (!database.inTransaction) throw new Error('The transaction was dropped');
      try {
        for (const [place, ...values] of runs) statement(statements[place]!).run(values);
        if (last) database.exec('COMMIT');
      } catch (error) {
        abandon();
        throw error;
      }
    },

    abandon,

    close() {
      if (!database.open) return;
      abandon();
      database.close();
    },
  };
}

/** The reader has no write-ahead log: bytes 18 and 19 say which kind of journal the file goes with. */
async function* withoutLog(file: AsyncIterable<Buffer>): AsyncGenerator<Buffer> {
  let isFirst = true;
  for await (const slice of file) {
    if (isFirst) slice[18] = slice[19] = 1;
    isFirst = false;
    yield slice;
  }
}
