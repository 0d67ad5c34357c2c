import type { SqlValue } from '../../platform/DatabaseFile';
import type { ListProperty, TextListProperty } from '../schema/properties';
import { ReadCache } from './ReadCache';
import type { StoredType } from './StoredType';
import { listTable } from './tables';

/** A list that the records of a type hold, in a table of its own. */
export class StoredList {
  readonly table: string;
  readonly #elements = new ReadCache<readonly SqlValue[]>();

  constructor(
    readonly owner: StoredType,
    readonly name: string,
    readonly property: ListProperty | TextListProperty,
  ) {
    this.table = listTable(owner.name, name);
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
      this.#elements.set(n, elements);
    }
    return elements;
  }

  /** The list has changed. */
  forget(n: number): void {
    this.#elements.delete(n);
  }

  forgetAll(): void {
    this.#elements.clear();
  }

  #read(n: number): readonly SqlValue[] {
    const { target, table } = this;
    const { memory } = this.owner.home;
    if (!target) {
      const sql = `SELECT "element" FROM "${table}" WHERE "owner" = ? ORDER BY "position"`;
      return memory.rows(sql, [n]).map(([element]) => element!);
    }
    // The records come along: whoever reads a list nearly always reads what is in it.
    const sql = `${target.select} JOIN "${table}" AS "list" ON "list"."element" = "${target.name}"."_n"
      WHERE "list"."owner" = ? ORDER BY "list"."position"`;
    return memory.rows(sql, [n]).map((row) => {
      target.remember(row);
      return row[0]!;
    });
  }
}
