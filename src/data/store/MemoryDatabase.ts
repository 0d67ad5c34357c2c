import type { Database, Statement } from 'sql.js';
import type { SqlValue } from '../../platform/DatabaseFile';
import { foldCase } from './foldCase';
import { readingOrder } from './readingOrder';
import { loadSqlite } from './sqlite';
import { COMMITS } from './tables';

const PREPARED_AT_MOST = 1000;

/** The copy of the database file that answers every read. */
export class MemoryDatabase {
  readonly #database: Database;
  readonly #prepared = new Map<string, Statement>();

  private constructor(database: Database) {
    this.#database = database;
    database.run(`
      PRAGMA journal_mode = MEMORY;
      PRAGMA synchronous = OFF;
      PRAGMA locking_mode = EXCLUSIVE;
      PRAGMA temp_store = MEMORY;
      PRAGMA cache_size = -32768`);
    database.create_function('holds_piece', (text: string | null, piece: string) =>
      text !== null && foldCase(text).includes(piece) ? 1 : 0,
    );
    database.create_function('reading_order', (text: string | null) => text && readingOrder(text));
  }

  static async load(file: Uint8Array): Promise<MemoryDatabase> {
    const { Database } = await loadSqlite();
    // This copy has no write-ahead log: bytes 18 and 19 say which kind of journal the file goes with.
    file[18] = file[19] = 1;
    // SQLite's file in memory is what `slice` makes of the given bytes: the same ones, with the room at their end.
    const slice = () => new Uint8Array(file.buffer);
    return new MemoryDatabase(new Database(Object.assign(file, { slice })));
  }

  /** Tells SQLite how common the values in an index are; this copy only. */
  advise(statistics: readonly (readonly [table: string, index: string, alike: string])[]): void {
    // Looking at one small table makes the one that holds what SQLite knows.
    this.run(`ANALYZE "${COMMITS}"`);
    for (const values of statistics) this.run('INSERT INTO "sqlite_stat1" VALUES (?, ?, ?)', values);
    this.run('ANALYZE "sqlite_schema"');
  }

  run(sql: string, values: readonly SqlValue[] = []): void {
    const statement = this.#statement(sql);
    try {
      statement.bind(values as SqlValue[]);
      statement.step();
    } finally {
      statement.reset();
    }
  }

  row(sql: string, values: readonly SqlValue[] = []): SqlValue[] | undefined {
    const statement = this.#statement(sql);
    try {
      statement.bind(values as SqlValue[]);
      return statement.step() ? (statement.get() as SqlValue[]) : undefined;
    } finally {
      statement.reset();
    }
  }

  rows(sql: string, values: readonly SqlValue[] = []): SqlValue[][] {
    const statement = this.#statement(sql);
    const rows: SqlValue[][] = [];
    try {
      statement.bind(values as SqlValue[]);
      while (statement.step()) rows.push(statement.get() as SqlValue[]);
      return rows;
    } finally {
      statement.reset();
    }
  }

  /** Undoes the running transaction; after some failures SQLite has done so itself. */
  undo(): void {
    try {
      this.run('ROLLBACK');
    } catch {}
  }

  close(): void {
    this.#database.close();
  }

  #statement(sql: string): Statement {
    let found = this.#prepared.get(sql);
    if (!found) {
      if (this.#prepared.size >= PREPARED_AT_MOST) {
        for (const old of this.#prepared.values()) old.free();
        this.#prepared.clear();
      }
      found = this.#database.prepare(sql);
      this.#prepared.set(sql, found);
    }
    return found;
  }
}
