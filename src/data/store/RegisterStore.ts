import type { SqlValue } from '../../platform/DatabaseFile';
import type { Schema, TypeName } from '../schema/schemas';
import { ChangeLog } from './ChangeLog';
import { numberOf } from './compileConditions';
import { Followers } from './Followers';
import { type Inside, insideOf } from './liveRecord';
import type { MemoryDatabase } from './MemoryDatabase';
import type { ObjectStore, Query } from './ObjectStore';
import { Outbox } from './Outbox';
import type { IdOf, NewRecord, RecordChanges, Stored } from './Stored';
import { type Column, type Home, type StoredList, StoredType } from './StoredType';
import { StoreQuery } from './StoreQuery';
import { toSql } from './toSql';

type Transaction = {
  readonly outbox: Outbox;
  readonly log: ChangeLog;
  /** A statement that failed half-way leaves nothing that could still be committed. */
  failure?: { readonly error: unknown };
};

/** The object store over the page's copy of the database, whose changes go to the file. */
export class RegisterStore implements ObjectStore, Home {
  readonly #types = new Map<string, StoredType>();
  readonly #followers = new Followers();
  #memory: MemoryDatabase | undefined;
  #transaction: Transaction | undefined;

  constructor(
    schemas: readonly Schema[],
    readonly schemaVersion: number,
  ) {
    for (const schema of schemas) this.#types.set(schema.name, new StoredType(schema, this));
    for (const type of this.#types.values()) {
      for (const column of type.columns.values()) {
        if (column.property.kind === 'link')
          this.type(column.property.target).linksHere.push({ type, column });
      }
      for (const list of type.lists.values()) list.target?.listsHere.push(list);
    }
  }

  get isClosed(): boolean {
    return !this.#memory;
  }

  get isWriting(): boolean {
    return this.#transaction !== undefined;
  }

  get memory(): MemoryDatabase {
    if (!this.#memory) throw new Error('The database is closed');
    return this.#memory;
  }

  type(name: string): StoredType {
    const type = this.#types.get(name);
    if (!type) throw new TypeError(`There is no stored type ${name}`);
    return type;
  }

  /** Takes the place of the copy that answered until now. */
  load(memory: MemoryDatabase): void {
    this.#memory?.close();
    this.#memory = memory;
    for (const type of this.#types.values()) {
      const last = memory.row(`SELECT max("_n") FROM "${type.name}"`)![0] as number | null;
      type.next = Math.max(type.next, (last ?? 0) + 1);
      type.forgetAll();
    }
    this.#followers.lookAgain();
  }

  close(): void {
    if (this.#transaction) throw new Error('The database can’t be closed inside a write transaction');
    this.#memory?.close();
    this.#memory = undefined;
  }

  write<R>(work: () => R): R {
    if (this.#transaction) throw new Error('A write transaction is running; they can’t be nested');
    const { memory } = this;
    const transaction: Transaction = { outbox: new Outbox(), log: new ChangeLog() };
    let result: R;
    memory.run('BEGIN');
    this.#transaction = transaction;
    try {
      result = work();
      if (result instanceof Promise) throw new Error('The work of a write transaction can’t be asynchronous');
      if (transaction.failure) throw transaction.failure.error;
      if (!transaction.outbox.isEmpty) transaction.outbox.commit();
      memory.run('COMMIT');
      this.#transaction = undefined;
    } catch (error) {
      this.#undo(transaction);
      throw error;
    }
    this.#followers.tell(transaction.log);
    return result;
  }

  create<N extends TypeName>(name: N, values: NewRecord<N>): Stored<N> {
    this.#mustWrite();
    const type = this.type(name);
    const given = values as Record<string, unknown>;
    const row = [
      type.next,
      ...[...type.columns.values()].map((column) => stored(type, column, given[column.name])),
    ];
    const lists = [...type.lists.values()].map(
      (list) => [list, elementsOf(list, given[list.name] ?? [])] as const,
    );
    const id = row[1]!;
    if (this.#numberOfId(type, id)) throw new Error(`A record of ${name} has the id ${id} already`);

    const n = type.next++;
    this.#run(type.insert, row);
    type.remember(row);
    for (const [list, elements] of lists) this.#replaceList(list, n, elements);
    this.#log.inserted(type, n);
    return type.record(n, row) as Stored<N>;
  }

  createOrUpdate<N extends TypeName>(name: N, values: RecordChanges<N>): Stored<N> {
    this.#mustWrite();
    const type = this.type(name);
    const n = this.#numberOfId(type, stored(type, type.columns.get('id')!, values.id));
    if (!n) return this.create(name, values as unknown as NewRecord<N>);
    this.#update(type, n, values);
    return type.record(n) as Stored<N>;
  }

  set({ type, row }: Inside, field: string, value: unknown): void {
    this.#mustWrite();
    if (!(field in type.schema.properties)) throw new TypeError(`${type.name}.${field} doesn't exist`);
    this.#update(type, row[0] as number, { [field]: value ?? null });
  }

  delete<N extends TypeName>(records: Stored<N> | Iterable<Stored<N>>): void {
    this.#mustWrite();
    const all = insideOf(records) ? [records] : [...(records as Iterable<unknown>)];
    for (const record of all) {
      const inside = insideOf(record);
      if (!inside || inside.type.home !== this)
        throw new TypeError('Only records of this database can be deleted');
      if (inside.current) this.#delete(inside.type, inside.n, inside.row[1]!);
    }
  }

  deleteAll(name: TypeName): void {
    this.delete(this.all(name).toArray());
  }

  find<N extends TypeName>(name: N, id: IdOf<N>): Stored<N> | null {
    const type = this.type(name);
    const row = this.memory.row(`${type.select} WHERE "id" = ?`, [(id as SqlValue) ?? null]);
    return row ? (type.record(row[0] as number, row) as Stored<N>) : null;
  }

  all<N extends TypeName>(name: N): Query<N> {
    return new StoreQuery<N>(this.type(name), (query, listener) => this.#followers.add(query, listener));
  }

  get #log(): ChangeLog {
    return this.#transaction!.log;
  }

  #mustWrite(): void {
    if (!this.#transaction) throw new Error('Records can only be changed inside a write transaction');
  }

  /** Runs a statement here and keeps it for the file. */
  #run(sql: string, values: readonly SqlValue[]): void {
    const transaction = this.#transaction!;
    if (transaction.failure) throw transaction.failure.error;
    try {
      this.memory.run(sql, values);
      transaction.outbox.add(sql, values);
    } catch (error) {
      transaction.failure = { error };
      throw error;
    }
  }

  #undo(transaction: Transaction): void {
    this.#transaction = undefined;
    this.memory.run('ROLLBACK');
    for (const type of this.#types.values()) type.forgetAll();
    transaction.outbox.abandon();
    this.#followers.lookAgain();
  }

  #numberOfId(type: StoredType, id: SqlValue): number | undefined {
    return this.memory.row(`SELECT "_n" FROM "${type.name}" WHERE "id" = ?`, [id])?.[0] as number | undefined;
  }

  /** Writes the members that are given and differ from what is stored. */
  #update(type: StoredType, n: number, given: object): void {
    const row = type.row(n)!;
    const next = [...row];
    const changed: Column[] = [];
    const lists: [StoredList, readonly SqlValue[]][] = [];
    for (const [name, value] of Object.entries(given)) {
      if (value === undefined) continue;
      const list = type.lists.get(name);
      if (list) {
        lists.push([list, elementsOf(list, value)]);
        continue;
      }
      const column = type.columns.get(name);
      if (!column) continue;
      next[column.place] = stored(type, column, value);
      if (next[column.place] !== row[column.place]) changed.push(column);
    }
    if (changed.some(({ name }) => name === 'id')) throw new TypeError(`The id of a record can't be changed`);

    if (changed.length > 0) {
      const settings = changed.map(({ name }) => `"${name}" = ?`).join(', ');
      this.#run(`UPDATE "${type.name}" SET ${settings} WHERE "_n" = ?`, [
        ...changed.map(({ place }) => next[place]!),
        n,
      ]);
      type.forget(n);
      type.remember(next);
      this.#log.changed(type, n);
    }
    for (const [list, elements] of lists) {
      if (this.#replaceList(list, n, elements)) this.#log.changed(type, n);
    }
  }

  /** Keeps what both lists begin with, so that adding at the end writes no more than what is added. */
  #replaceList(list: StoredList, n: number, elements: readonly SqlValue[]): boolean {
    const before = list.elements(n);
    const same = before.findIndex((element, place) => element !== elements[place]);
    const kept = same < 0 ? before.length : same;
    if (kept === before.length && kept === elements.length) return false;
    const positions = this.memory
      .rows(`SELECT "position" FROM "${list.table}" WHERE "owner" = ? ORDER BY "position"`, [n])
      .map(([position]) => position as number);
    const from = kept === 0 ? 0 : positions[kept - 1]! + 1;
    if (kept < before.length) {
      this.#run(`DELETE FROM "${list.table}" WHERE "owner" = ? AND "position" >= ?`, [n, from]);
    }
    for (const [place, element] of elements.slice(kept).entries()) {
      this.#run(`INSERT INTO "${list.table}" ("owner", "position", "element") VALUES (?, ?, ?)`, [
        n,
        from + place,
        element,
      ]);
    }
    list.forget(n);
    return true;
  }

  #delete(type: StoredType, n: number, id: SqlValue): void {
    for (const { type: holder, column } of type.linksHere) {
      const holders = this.memory.rows(`SELECT "_n" FROM "${holder.name}" WHERE "${column.name}" = ?`, [n]);
      if (holders.length === 0) continue;
      this.#run(`UPDATE "${holder.name}" SET "${column.name}" = NULL WHERE "${column.name}" = ?`, [n]);
      for (const [holderN] of holders) {
        holder.forget(holderN as number);
        this.#log.changed(holder, holderN as number);
      }
    }
    for (const list of type.listsHere) {
      const owners = this.memory.rows(`SELECT DISTINCT "owner" FROM "${list.table}" WHERE "element" = ?`, [
        n,
      ]);
      if (owners.length === 0) continue;
      this.#run(`DELETE FROM "${list.table}" WHERE "element" = ?`, [n]);
      for (const [owner] of owners) {
        list.forget(owner as number);
        this.#log.changed(list.owner, owner as number);
      }
    }
    for (const list of type.lists.values()) {
      if (list.elements(n).length > 0) this.#run(`DELETE FROM "${list.table}" WHERE "owner" = ?`, [n]);
      list.forget(n);
    }
    this.#run(`DELETE FROM "${type.name}" WHERE "_n" = ?`, [n]);
    type.forget(n);
    this.#log.deleted(type, n, id);
  }
}

/** The stored form of a column's value. */
function stored(type: StoredType, { name, property }: Column, value: unknown): SqlValue {
  const field = `${type.name}.${name}`;
  if (property.optional && (value === null || value === undefined)) return null;
  if (property.kind !== 'link') return toSql(field, property.kind, value);
  const target = type.home.type(property.target);
  if (insideOf(value) && !insideOf(value)!.current)
    throw new TypeError(`${field} can't lead to a deleted record`);
  return numberOf(field, target, value);
}

function elementsOf(list: StoredList, value: unknown): readonly SqlValue[] {
  const field = `${list.owner.name}.${list.name}`;
  if (!Array.isArray(value)) throw new TypeError(`${field} takes an array`);
  return value.map((element) => {
    if (!list.target) return toSql(field, 'text', element);
    if (insideOf(element) && !insideOf(element)!.current)
      throw new TypeError(`${field} can't hold a deleted record`);
    return numberOf(field, list.target, element);
  });
}
