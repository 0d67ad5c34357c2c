import type { DatabaseCopy, HeldFile, SqlValue } from '../../platform/DatabaseFile';
import { ChangeLog } from './ChangeLog';
import { PART_AT_MOST } from './largeFile';
import type { MemoryDatabase } from './MemoryDatabase';
import type { StoredList } from './StoredList';
import type { StoredType } from './StoredType';
import { toEnd } from './toEnd';
import { WriteTransaction } from './WriteTransaction';

type Run = readonly [sql: string, ...values: SqlValue[]];

/** Holds the ids that lists will lead to. */
const LATER = '_later';
/** The lists of so many records are connected at a time. */
const CONNECTED_AT_ONCE = 100_000;

const INDEXES = `SELECT "name", "sql" FROM "sqlite_schema" WHERE "type" = 'index' AND "sql" NOT LIKE '%UNIQUE%'
  AND "tbl_name" IN (SELECT "value" FROM json_each(?))`;

/** Whoever listens looks at everything again, and needn't know what has changed. */
class NoLog extends ChangeLog {
  override inserted(): void {}
  override changed(): void {}
  override deleted(): void {}
}

/**
 * A transaction that may replace everything. It changes a copy of the file, which counts for nobody yet. So it can commit
 * part by part, and what concerns whole tables never comes into the page.
 */
export class RebuildTransaction extends WriteTransaction {
  override readonly log = new NoLog();
  readonly #copy: DatabaseCopy;
  /** The lists that will be connected, with the first and the last record that holds one. */
  readonly #lists = new Map<StoredList, { readonly first: number; readonly last: number }>();
  /** Those of emptied tables: made at the end, they take a fraction of the time. */
  readonly #indexes: string[] = [];
  #isSaving = false;
  readonly #open: (held: HeldFile | null) => MemoryDatabase;

  constructor(copy: DatabaseCopy, open: (held: HeldFile | null) => MemoryDatabase) {
    super(withoutJournal(open(copy.hold())), { write: (piece) => copy.write(piece), abandon() {} });
    this.#copy = copy;
    this.#open = open;
  }

  override run(sql: string, values: readonly SqlValue[] = []): void {
    super.run(sql, values);
    if (this.#isSaving || this.outbox.sent < PART_AT_MOST) return;
    this.save();
    this.#takeUp();
  }

  override save(): void {
    this.#isSaving = true;
    super.save();
    this.#isSaving = false;
  }

  override runWhole(sql: string, values: readonly SqlValue[] = []): void {
    this.#runWhole([[sql, ...values]]);
  }

  override deleteAll(types: readonly StoredType[]): void {
    const tables = types.flatMap(({ name, lists }) => [name, ...lists.map(({ table }) => table)]);
    const indexes = this.memory.rows(INDEXES, [JSON.stringify(tables)]);
    this.#indexes.push(...indexes.map(([, sql]) => sql as string));
    const statements = indexes.map(([name]) => `DROP INDEX "${name}"`);
    for (const type of types) {
      for (const { type: holder, column } of type.linksHere)
        if (!types.includes(holder))
          statements.push(
            `UPDATE "${holder.name}" SET "${column.name}" = NULL WHERE "${column.name}" IS NOT NULL`,
          );
      for (const list of type.listsHere)
        if (!types.includes(list.owner)) statements.push(`DELETE FROM "${list.table}"`);
      for (const list of type.lists) statements.push(`DELETE FROM "${list.table}"`);
      statements.push(`DELETE FROM "${type.name}"`);
    }
    this.#runWhole(statements.map((sql) => [sql]));
    for (const type of types) {
      type.forgetAll();
      for (const { type: holder } of type.linksHere) holder.forgetAll();
      for (const list of type.listsHere) list.owner.forgetAll();
    }
  }

  /** The list of this record will lead to the records with these ids, as far as they are there when `connect` is called. */
  connectLater(list: StoredList, owner: number, ids: readonly unknown[]): void {
    if (this.#lists.size === 0)
      this.runWhole(`CREATE TABLE "${LATER}" ("list" TEXT NOT NULL, "owner" INTEGER NOT NULL, "ids" TEXT NOT NULL,
        PRIMARY KEY ("list", "owner")) STRICT, WITHOUT ROWID`);
    const { first = owner, last = owner } = this.#lists.get(list) ?? {};
    this.#lists.set(list, { first: Math.min(first, owner), last: Math.max(last, owner) });
    // Nobody in the page asks for these.
    this.outbox.add(`INSERT OR REPLACE INTO "${LATER}" VALUES (?, ?, ?)`, [
      list.table,
      owner,
      JSON.stringify(ids),
    ]);
  }

  *connect(): Generator<void, void> {
    this.save();
    for (const [{ table, target, owner }, { first, last }] of this.#lists) {
      for (let from = first; from <= last; from += CONNECTED_AT_ONCE) {
        const some = `(SELECT * FROM "${LATER}"
          WHERE "list" = '${table}' AND "owner" BETWEEN ${from} AND ${from + CONNECTED_AT_ONCE - 1})`;
        this.#tell([
          [`DELETE FROM "${table}" WHERE "owner" IN (SELECT "owner" FROM ${some})`],
          [
            `INSERT INTO "${table}" SELECT "owner", "key", "element"."_n" FROM ${some}, json_each("ids")
            JOIN "${target!.name}" AS "element" ON "element"."id" = "value"`,
          ],
        ]);
        yield;
      }
      owner.forgetAll();
    }
    if (this.#lists.size > 0) this.#tell([[`DROP TABLE "${LATER}"`]]);
    this.#lists.clear();
    for (const sql of this.#indexes.splice(0)) {
      this.#tell([[sql]]);
      yield;
    }
    this.#takeUp();
  }

  /** Nothing can be added any more, and all of it is on the disk. */
  finish(): void {
    toEnd(this.connect());
    this.seal();
    this.save();
    this.memory.close();
    this.#copy.finish();
  }

  replace(): void {
    this.#copy.replace();
  }

  override undo(): boolean {
    this.memory.close();
    try {
      this.#copy.drop();
    } catch (error) {
      // The next start drops it.
      console.error('[data] A copy of the database could not be dropped:', error);
    }
    return true;
  }

  #runWhole(runs: readonly Run[]): void {
    this.save();
    this.#tell(runs);
    this.#takeUp();
  }

  /** The page learns of it when it takes up the copy anew. */
  #tell(runs: readonly Run[]): void {
    this.#copy.write({
      first: true,
      statements: runs.map(([sql]) => sql),
      runs: runs.map(([, ...values], place) => [place, ...values]),
      last: true,
    });
  }

  #takeUp(): void {
    const before = this.memory;
    this.memory = withoutJournal(this.#open(this.#copy.hold()));
    before.close();
    this.memory.begin();
  }
}

/** Nobody goes back to an earlier state of it. */
function withoutJournal(memory: MemoryDatabase): MemoryDatabase {
  memory.run('PRAGMA journal_mode = OFF');
  return memory;
}
