import type { Database, SqlJsStatic, Statement } from 'sql.js';
import type { HeldFile, SqlValue } from '../../platform/DatabaseFile';
import { foldCase } from './foldCase';
import { markJournal } from './markJournal';
import { PagedFile } from './PagedFile';
import { readingOrder } from './readingOrder';
import { failureOf, loadSqlite } from './sqlite';
import { COMMITS } from './tables';

const PREPARED_AT_MOST = 1000;

/** The copy of the database file that answers every read. */
export class MemoryDatabase {
  readonly #sqlite: SqlJsStatic;
  readonly #database: Database;
  readonly #paged: PagedFile | undefined;
  readonly #prepared = new Map<string, Statement>();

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
    this.#paged?.close();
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
