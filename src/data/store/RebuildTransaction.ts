import type { DatabaseCopy, HeldFile, SqlValue } from '../../platform/DatabaseFile';
import type { LinkProperty } from '../schema/properties';
import { ChangeLog } from './ChangeLog';
import { PART_AT_MOST } from './largeFile';
import type { MemoryDatabase } from './MemoryDatabase';
import { StoredList } from './StoredList';
import type { Column, Row, StoredType } from './StoredType';
import { listTable } from './tables';
import { toEnd } from './toEnd';
import { WriteTransaction } from './WriteTransaction';

type Run = readonly [sql: string, ...values: SqlValue[]];

type Later = {
  readonly type: StoredType;
  readonly member: string;
  readonly first: number;
  readonly last: number;
};

/** Holds the ids that links and lists will lead to. */
const LATER = '_later';
/** So many records are connected at a time. */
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
  /** The links and lists that will be connected, and between which records they are. */
  readonly #later = new Map<string, Later>();
  /** Only the file gets the new records of these types. */
  readonly #unread = new Set<StoredType>();
  #isUnread = false;
  readonly #replacements = new Map<string, string>();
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
    if (this.#isUnread) this.outbox.add(this.#replacing(sql), values);
    else super.run(sql, values);
    if (this.#isSaving || this.outbox.size < PART_AT_MOST) return;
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

  override readLater(types: readonly StoredType[]): void {
    for (const type of types) this.#unread.add(type);
  }

  override rowOfId(type: StoredType, id: SqlValue): Row | undefined {
    return this.#unread.has(type) ? undefined : super.rowOfId(type, id);
  }

  override create(type: StoredType, given: Readonly<Record<string, unknown>>, isKnownNew = false): Row {
    this.#isUnread = this.#unread.has(type);
    try {
      return super.create(type, given, isKnownNew);
    } finally {
      this.#isUnread = false;
    }
  }

  override connectLater(type: StoredType, member: string, owner: number, ids: readonly unknown[]): void {
    if (this.#later.size === 0)
      this.runWhole(`CREATE TABLE "${LATER}" ("member" TEXT NOT NULL, "owner" INTEGER NOT NULL, "ids" TEXT NOT NULL,
        PRIMARY KEY ("member", "owner")) STRICT, WITHOUT ROWID`);
    const name = listTable(type.name, member);
    const { first = owner, last = owner } = this.#later.get(name) ?? {};
    this.#later.set(name, { type, member, first: Math.min(first, owner), last: Math.max(last, owner) });
    // Nobody in the page asks for these.
    this.outbox.add(`INSERT OR REPLACE INTO "${LATER}" VALUES (?, ?, ?)`, [name, owner, JSON.stringify(ids)]);
  }

  override *connect(): Generator<void, void> {
    this.save();
    for (const [name, { type, member, first, last }] of this.#later) {
      const found = type.member(member)!;
      for (let from = first; from <= last; from += CONNECTED_AT_ONCE) {
        const until = from + CONNECTED_AT_ONCE - 1;
        const some = `(SELECT * FROM "${LATER}" WHERE "member" = '${name}' AND "owner" BETWEEN ${from} AND ${until})`;
        this.#tell(found instanceof StoredList ? connectList(found, some) : connectLink(type, found, some));
        yield;
      }
    }
    if (this.#later.size > 0) this.#tell([[`DROP TABLE "${LATER}"`]]);
    this.#later.clear();
    this.#unread.clear();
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

  #replacing(insert: string): string {
    let found = this.#replacements.get(insert);
    if (!found) {
      found = insert.replace('INSERT', 'INSERT OR REPLACE');
      this.#replacements.set(insert, found);
    }
    return found;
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

/** `some` of what is to be connected; a record that another one has replaced holds nothing any more. */
function connectList({ table, owner, target }: StoredList, some: string): Run[] {
  return [
    [`DELETE FROM "${table}" WHERE "owner" IN (SELECT "owner" FROM ${some})`],
    [
      `INSERT INTO "${table}" SELECT "owner", "key", "element"."_n" FROM ${some}, json_each("ids")
      JOIN "${target!.name}" AS "element" ON "element"."id" = "value"
      WHERE EXISTS (SELECT 1 FROM "${owner.name}" WHERE "_n" = "owner")`,
    ],
  ];
}

function connectLink(type: StoredType, { name, property }: Column, some: string): Run[] {
  const { target } = property as LinkProperty;
  return [
    [
      `UPDATE "${type.name}" SET "${name}" = "linked"."_n" FROM ${some}, json_each("ids")
      JOIN "${target}" AS "linked" ON "linked"."id" = "value" WHERE "${type.name}"."_n" = "owner"`,
    ],
  ];
}

/** Nobody goes back to an earlier state of it. */
function withoutJournal(memory: MemoryDatabase): MemoryDatabase {
  memory.run('PRAGMA journal_mode = OFF');
  return memory;
}
