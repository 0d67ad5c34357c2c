import type { SqlValue } from '../../platform/DatabaseFile';
import type { LinkProperty, ListProperty, ScalarProperty, TextListProperty } from '../schema/properties';
import type { Schema } from '../schema/schemas';
import { Inside, recordHandler } from './liveRecord';
import type { MemoryDatabase } from './MemoryDatabase';
import { listTable } from './tables';

/** A stored row: the record's number, then its columns in the order of the schema. */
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
  set(record: Inside, field: string, value: unknown): void;
}

const REMEMBERED_AT_MOST = 20_000;

/** One stored type at work: how its rows are read, and the ones read lately. */
export class StoredType {
  readonly columns = new Map<string, Column>();
  readonly lists = new Map<string, StoredList>();
  /** The columns and lists of any type that may lead to a record of this one. */
  readonly linksHere: { readonly type: StoredType; readonly column: Column }[] = [];
  readonly listsHere: StoredList[] = [];
  readonly select: string;
  readonly insert: string;
  /** Rises whenever records read earlier may have to show something new. */
  changes = 0;
  /** The number of the next record. Never goes back, so that a live record can't turn into another one. */
  next = 1;
  readonly #byNumber: string;
  readonly #rows = new Map<number, Row>();
  readonly #handler: ProxyHandler<Inside>;

  constructor(
    readonly schema: Schema,
    readonly home: Home,
  ) {
    for (const [name, property] of Object.entries(schema.properties)) {
      if (property.kind === 'list' || property.kind === 'textList') {
        this.lists.set(name, new StoredList(this, name, property));
      } else {
        this.columns.set(name, { name, property, place: this.columns.size + 1 });
      }
    }
    const names = ['_n', ...this.columns.keys()].map((name) => `"${name}"`);
    this.select = `SELECT ${names.map((name) => `"${schema.name}".${name}`).join(', ')} FROM "${schema.name}"`;
    this.insert = `INSERT INTO "${schema.name}" (${names.join(', ')}) VALUES (${names.map(() => '?').join(', ')})`;
    this.#byNumber = `${this.select} WHERE "_n" = ?`;
    this.#handler = recordHandler(this, (record, field, value) => home.set(record, field, value));
  }

  get name() {
    return this.schema.name;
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

  remember(row: Row): void {
    if (this.#rows.size >= REMEMBERED_AT_MOST) this.#rows.clear();
    this.#rows.set(row[0] as number, row);
  }

  forget(n: number): void {
    this.#rows.delete(n);
    this.changes++;
  }

  forgetAll(): void {
    this.#rows.clear();
    this.changes++;
    for (const list of this.lists.values()) list.forgetAll();
  }
}

/** A list that the records of a type hold. */
export class StoredList {
  readonly table: string;
  readonly #elements = new Map<number, readonly SqlValue[]>();

  constructor(
    readonly owner: StoredType,
    readonly name: string,
    readonly property: ListProperty | TextListProperty,
  ) {
    this.table = listTable(owner.schema.name, name);
  }

  /** The type of its elements; none for texts. */
  get target(): StoredType | undefined {
    return this.property.kind === 'list' ? this.owner.home.type(this.property.target) : undefined;
  }

  /** The texts, or the numbers of the records, that this record's list holds. */
  elements(n: number): readonly SqlValue[] {
    let elements = this.#elements.get(n);
    if (!elements) {
      elements = this.#read(n);
      if (this.#elements.size >= REMEMBERED_AT_MOST) this.#elements.clear();
      this.#elements.set(n, elements);
    }
    return elements;
  }

  forget(n: number): void {
    this.#elements.delete(n);
  }

  forgetAll(): void {
    this.#elements.clear();
  }

  #read(n: number): readonly SqlValue[] {
    const { target, table } = this;
    if (!target) {
      const sql = `SELECT "element" FROM "${table}" WHERE "owner" = ? ORDER BY "position"`;
      return this.owner.home.memory.rows(sql, [n]).map(([element]) => element!);
    }
    // The records come along: whoever reads a list nearly always reads what is in it.
    const sql = `${target.select} JOIN "${table}" AS "list" ON "list"."element" = "${target.name}"."_n"
      WHERE "list"."owner" = ? ORDER BY "list"."position"`;
    return this.owner.home.memory.rows(sql, [n]).map((row) => {
      target.remember(row);
      return row[0]!;
    });
  }
}
