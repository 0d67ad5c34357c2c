import type { Database, SqlJsStatic, Statement } from 'sql.js';
import type { HeldFile, SqlValue } from '../../platform/DatabaseFile';
import { foldCase } from './foldCase';
import { markJournal } from './markJournal';
import { PagedFile } from './PagedFile';
import { readingOrder } from './readingOrder';
import { failureOf, loadSqlite } from './sqlite';
import { COMMITS } from './tables';

const PREPARED_AT_MOST = 1000;
/** A question that finds its records by an index needs much less of a large file, in bytes. */
const NEEDED_AT_MOST = 32 * 1024 * 1024;

/** The copy of the database file that answers every read. */
export class MemoryDatabase {
  readonly #sqlite: SqlJsStatic;
  readonly #database: Database;
  readonly #paged: PagedFile | undefined;
  readonly #prepared = new Map<string, Statement>();
  /** The running one. */
  #transaction: { failure?: { readonly error: unknown } } | undefined;

  private constructor(sqlite: SqlJsStatic, file: Uint8Array | PagedFile) {
    this.#sqlite = sqlite;
    const database = new sqlite.Database(file as Uint8Array);
    this.#database = database;
    this.#paged = file instanceof PagedFile ? file : undefined;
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
    const sqlite = await loadSqlite();
    markJournal(file);
    // SQLite's file in memory is what `slice` makes of the given bytes: the same ones, with the room at their end.
    const slice = () => new Uint8Array(file.buffer);
    return new MemoryDatabase(sqlite, Object.assign(file, { slice }));
  }

  /** Of a large file only what is needed, and then as much as there is room for. */
  static async loadHeld(file: HeldFile): Promise<MemoryDatabase> {
    return MemoryDatabase.#over(file, await loadSqlite());
  }

  static #over(file: HeldFile, sqlite: SqlJsStatic): MemoryDatabase {
    return new MemoryDatabase(sqlite, new PagedFile(file, failureOf(sqlite)));
  }

  /** Whether this copy fetches from a file that stands still, which can't go on for ever. */
  get isPaged(): boolean {
    return this.#paged !== undefined;
  }

  /** Another copy, at once. */
  renewed(file: HeldFile): MemoryDatabase {
    return MemoryDatabase.#over(file, this.#sqlite);
  }

  /** Fetches what isn't there yet, while nobody waits for it. */
  async fetchAhead(): Promise<void> {
    await this.#paged?.fetchAhead();
  }

  /** Tells SQLite how common the values in an index are; this copy only. */
  advise(statistics: readonly (readonly [table: string, index: string, alike: string])[]): void {
    // Looking at one small table makes the one that holds what SQLite knows.
    this.run(`ANALYZE "${COMMITS}"`);
    for (const values of statistics) this.run('INSERT INTO "sqlite_stat1" VALUES (?, ?, ?)', values);
    this.run('ANALYZE "sqlite_schema"');
  }

  run(sql: string, values: readonly SqlValue[] = []): void {
    this.#ask(sql, values, step);
  }

  row(sql: string, values: readonly SqlValue[] = []): SqlValue[] | undefined {
    return this.#ask(sql, values, rowOf);
  }

  rows(sql: string, values: readonly SqlValue[] = []): SqlValue[][] {
    return this.#ask(sql, values, rowsOf);
  }

  begin(): void {
    this.run('BEGIN');
    this.#transaction = {};
  }

  /** The running transaction can only be undone, whatever its writer makes of the error. */
  refuse(error: unknown): void {
    if (this.#transaction) this.#transaction.failure ??= { error };
  }

  commit(): void {
    this.run('COMMIT');
    this.#transaction = undefined;
  }

  /** Answers false when SQLite had ended the transaction itself, as it does when its file can't be read. */
  undo(): boolean {
    this.#transaction = undefined;
    try {
      this.run('ROLLBACK');
      return true;
    } catch {
      return false;
    }
  }

  close(): void {
    this.#database.close();
    this.#paged?.close();
  }

  #ask<R>(sql: string, values: readonly SqlValue[], read: (statement: Statement) => R): R {
    // SQLite may have ended the transaction, and would keep what comes now by itself.
    if (this.#transaction?.failure) throw this.#transaction.failure.error;
    const statement = this.#statement(sql);
    statement.bind(values as SqlValue[]);
    const before = this.#paged?.waitedFor ?? 0;
    try {
      return read(statement);
    } catch (error) {
      this.refuse(error);
      throw error;
    } finally {
      statement.reset();
      const needed = (this.#paged?.waitedFor ?? 0) - before;
      if (needed > NEEDED_AT_MOST)
        console.warn(
          `[data] ${Math.round(needed / 1e6)} MB were read for one question. Does it miss an index? ${sql}`,
        );
    }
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

const step = (statement: Statement) => statement.step();

const rowOf = (statement: Statement) => (statement.step() ? (statement.get() as SqlValue[]) : undefined);

function rowsOf(statement: Statement): SqlValue[][] {
  const rows: SqlValue[][] = [];
  while (statement.step()) rows.push(statement.get() as SqlValue[]);
  return rows;
}
