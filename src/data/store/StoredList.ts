import type { SqlValue } from '../../platform/DatabaseFile';
import type { ListProperty, TextListProperty } from '../schema/properties';
import { ReadCache } from './ReadCache';
import type { Row, StoredType } from './StoredType';
import { listTable } from './tables';

type Content = {
  /** The texts, or the numbers of the records. */
  readonly elements: readonly SqlValue[];
  /** The rows of the records, as they were at that state of their type. */
  readonly rows?: readonly Row[];
  readonly changes?: number;
};

/** Enough for code that reads the same list several times in a row. */
const REMEMBERED_AT_MOST = 200;

/** A list that the records of a type hold, in a table of its own. */
export class StoredList {
  readonly table: string;
  /** Takes the owner, the first position and the elements as JSON. */
  readonly insert: string;
  readonly #contents = new ReadCache<Content>(REMEMBERED_AT_MOST);
  #select: string | undefined;

  constructor(
    readonly owner: StoredType,
    readonly name: string,
    readonly property: ListProperty | TextListProperty,
  ) {
    this.table = listTable(owner.name, name);
    this.insert = `INSERT INTO "${this.table}" ("owner", "position", "element")
      SELECT ?, ? + "key", "value" FROM json_each(?)`;
  }

  /** The type of its elements; none for texts. */
  get target(): StoredType | undefined {
    return this.property.kind === 'list' ? this.owner.home.type(this.property.target) : undefined;
  }

  /** The texts, or the numbers of the records, that this record's list holds. */
  elements(owner: number): readonly SqlValue[] {
    return this.#content(owner).elements;
  }

  /** The texts or the live records. */
  values(owner: number): unknown[] {
    const { elements, rows, changes } = this.#content(owner);
    const { target } = this;
    if (!target) return [...elements];
    const isCurrent = changes === target.changes;
    return elements.map((n, place) => target.record(n as number, isCurrent ? rows![place] : undefined));
  }

  /** What all these records hold, in one question; no more of them than are remembered. */
  readAhead(owners: readonly number[]): void {
    const { target, table } = this;
    if (!target || owners.length > REMEMBERED_AT_MOST) return;
    const rowsOf = new Map<number, Row[]>(owners.map((owner) => [owner, []]));
    const found = this.owner.home.memory.rows(
      `${target.select.replace('SELECT', 'SELECT "list"."owner",')}
        JOIN "${table}" AS "list" ON "list"."element" = "${target.name}"."_n"
        WHERE "list"."owner" IN (SELECT "value" FROM json_each(+?)) ORDER BY "list"."position"`,
      [JSON.stringify(owners)],
    );
    if (this.#contents.size + owners.length > REMEMBERED_AT_MOST) this.forgetAll();
    for (const [owner, ...row] of found) rowsOf.get(owner as number)!.push(row);
    for (const [owner, rows] of rowsOf)
      this.#contents.set(owner, { elements: rows.map(([n]) => n!), rows, changes: target.changes });
  }

  /** The list has changed. */
  forget(owner: number): void {
    this.#contents.delete(owner);
    this.owner.changes++;
  }

  forgetAll(): void {
    this.#contents.clear();
  }

  #content(owner: number): Content {
    let content = this.#contents.get(owner);
    if (!content) {
      content = this.#read(owner);
      this.#contents.set(owner, content);
    }
    return content;
  }

  /** Binds to `+?`, since SQLite prepares a sorted query anew for each value of a plain `?`. */
  #read(owner: number): Content {
    const { target, table } = this;
    const { memory } = this.owner.home;
    if (!target) {
      this.#select ??= `SELECT "element" FROM "${table}" WHERE "owner" = +? ORDER BY "position"`;
      return { elements: memory.rows(this.#select, [owner]).map(([element]) => element!) };
    }
    // The records come along: whoever reads a list nearly always reads what is in it.
    this.#select ??= `${target.select} JOIN "${table}" AS "list" ON "list"."element" = "${target.name}"."_n"
      WHERE "list"."owner" = +? ORDER BY "list"."position"`;
    const rows = memory.rows(this.#select, [owner]);
    return { elements: rows.map(([n]) => n!), rows, changes: target.changes };
  }
}
