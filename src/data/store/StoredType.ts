import type { SqlValue } from '../../platform/DatabaseFile';
import type { PlainReading } from '../../platform/PlainReading';
import type { LinkProperty, ScalarProperty } from '../schema/properties';
import type { Schema } from '../schema/schemas';
import { Inside, recordHandler } from './liveRecord';
import type { MemoryDatabase } from './MemoryDatabase';
import { plainReading } from './plainReading';
import { ReadCache } from './ReadCache';
import { StoredList } from './StoredList';

/** A stored row: the record's number, then its columns in the order of the schema, the id first. */
export type Row = readonly SqlValue[];

export type Column = {
  readonly name: string;
  readonly property: ScalarProperty | LinkProperty;
  /** Its place in the row. */
  readonly place: number;
};

/** What a type needs of the store that it belongs to. */
export interface Home {
  readonly memory: MemoryDatabase;
  type(name: string): StoredType;
  setField(record: Inside, field: string, value: unknown): void;
}

/** Room for a whole catalogue, to which the lines of many tickets lead. */
const REMEMBERED_AT_MOST = 10_000;

/** One stored type at work: how its rows are read, and the ones read lately. */
export class StoredType {
  readonly name: Schema['name'];
  readonly columns: readonly Column[];
  readonly lists: readonly StoredList[];
  /** Every link and every list, of any type, that may lead to a record of this one. */
  readonly linksHere: { readonly type: StoredType; readonly column: Column }[] = [];
  readonly listsHere: StoredList[] = [];
  /** Reads whole rows; what follows FROM comes after it. */
  readonly select: string;
  readonly insert: string;
  readonly plain: PlainReading;
  /** Rises whenever records read earlier may have something new to show. */
  changes = 0;
  readonly #members: ReadonlyMap<string, Column | StoredList>;
  readonly #byNumber: string;
  readonly #byId: string;
  readonly #rows = new ReadCache<Row>(REMEMBERED_AT_MOST);
  readonly #handler: ProxyHandler<Inside>;
  #lastNumber = 0;

  constructor(
    readonly schema: Schema,
    readonly home: Home,
  ) {
    this.name = schema.name;
    const columns: Column[] = [];
    const lists: StoredList[] = [];
    for (const [name, property] of Object.entries(schema.properties)) {
      if (property.kind === 'list' || property.kind === 'textList')
        lists.push(new StoredList(this, name, property));
      else columns.push({ name, property, place: columns.length + 1 });
    }
    this.columns = columns;
    this.lists = lists;
    this.#members = new Map([...columns, ...lists].map((member) => [member.name, member]));

    const names = ['_n', ...columns.map(({ name }) => name)];
    this.select = `SELECT ${names.map((name) => `"${this.name}"."${name}"`).join(', ')} FROM "${this.name}"`;
    this.insert = `INSERT INTO "${this.name}" (${names.map((name) => `"${name}"`).join(', ')})
      VALUES (${names.map(() => '?').join(', ')})`;
    this.plain = plainReading(schema);
    this.#byNumber = `${this.select} WHERE "_n" = ?`;
    this.#byId = `${this.select} WHERE "id" = ?`;
    this.#handler = recordHandler(this);
  }

  /** Rises with every change to the type's records, new ones included. */
  get revision(): number {
    return this.changes + this.#lastNumber;
  }

  /** The column or list of this name. */
  member(name: string): Column | StoredList | undefined {
    return this.#members.get(name);
  }

  /** The live record with this number; its row is looked up when it isn't given. */
  record(n: number, row?: Row): object {
    return new Proxy(new Inside(this, n, row), this.#handler);
  }

  row(n: number): Row | undefined {
    const known = this.#rows.get(n);
    if (known) return known;
    const row = this.home.memory.row(this.#byNumber, [n]);
    if (row) this.remember(row);
    return row;
  }

  rowOfId(id: SqlValue): Row | undefined {
    return this.home.memory.row(this.#byId, [id]);
  }

  remember(row: Row): void {
    this.#rows.set(row[0] as number, row);
  }

  /** A row has changed or gone. */
  forget(n: number): void {
    this.#rows.delete(n);
    this.changes++;
  }

  forgetAll(): void {
    this.#rows.clear();
    this.changes++;
    for (const list of this.lists) list.forgetAll();
  }

  /** The database was loaded anew. Counts now, because the last record may be deleted before the next is made. */
  reloaded(): void {
    const [last] = this.home.memory.row(`SELECT max("_n") FROM "${this.name}"`)!;
    this.#lastNumber = Math.max(this.#lastNumber, Number(last));
    this.forgetAll();
  }

  /** Never the same twice while the register runs: a live record can't turn into another one. */
  nextNumber(): number {
    return ++this.#lastNumber;
  }
}
