import { AnswerLostError } from '../../platform/AnswerLostError';
import type { DatabaseFile, SqlValue } from '../../platform/DatabaseFile';
import type { LinkProperty, ListProperty } from '../schema/properties';
import { ChangeLog } from './ChangeLog';
import type { MemoryDatabase } from './MemoryDatabase';
import { Outbox } from './Outbox';
import { StoredList } from './StoredList';
import type { Column, Row, StoredType } from './StoredType';
import { storedElements, storedValue } from './storedValue';
import { COMMITS } from './tables';

const LONGEST_STEP = 2 ** 20;

/** One running transaction: every statement changes the copy in memory and is kept for the file. */
export class WriteTransaction {
  readonly log = new ChangeLog();
  /** What the file is marked with if it holds this transaction; none as long as it can't. */
  mark: number | undefined;
  protected readonly outbox: Outbox;
  readonly #later: {
    readonly type: StoredType;
    readonly member: string;
    readonly owner: number;
    readonly ids: readonly unknown[];
  }[] = [];

  constructor(
    /** What whoever reads within it sees. */
    public memory: MemoryDatabase,
    file: Pick<DatabaseFile, 'write' | 'abandon'>,
  ) {
    this.outbox = new Outbox(file);
    memory.begin();
  }

  run(sql: string, values: readonly SqlValue[] = []): void {
    // What a failed statement belonged to is half done; it must not be committed, even if the caller goes on.
    try {
      this.memory.run(sql, values);
      this.outbox.add(sql, values);
    } catch (error) {
      this.memory.refuse(error);
      throw error;
    }
  }

  /** One statement over whole tables. */
  runWhole(sql: string, values: readonly SqlValue[] = []): void {
    this.run(sql, values);
  }

  /** Brings the changes to the disk; they count once this returns. */
  save(): void {
    if (!this.outbox.isEmpty) this.#send();
    this.memory.commit();
  }

  #send(): void {
    const [before] = this.memory.row(`SELECT "count" FROM "${COMMITS}"`) as [number];
    // Steps of chance tell this transaction from any other that could have followed the same one.
    this.mark = before + 1 + Math.floor(Math.random() * LONGEST_STEP);
    try {
      // Fails when the file has seen a commit of which this memory doesn't know, or the other way round.
      this.run(`UPDATE "${COMMITS}" SET "count" = CASE "count" WHEN ? THEN ? END`, [before, this.mark]);
      this.outbox.commit();
    } catch (error) {
      if (!(error instanceof AnswerLostError) && !String(error).includes(COMMITS)) this.mark = undefined;
      throw error;
    }
  }

  readLater(_types: readonly StoredType[]): void {}

  connectLater(type: StoredType, member: string, owner: number, ids: readonly unknown[]): void {
    this.#later.push({ type, member, owner, ids });
  }

  *connect(): Generator<void, void> {
    for (const { type, member, owner, ids } of this.#later.splice(0)) {
      const { property } = type.member(member)!;
      const target = type.home.type((property as LinkProperty | ListProperty).target);
      const rows = ids.map((id) => target.rowOfId(id as SqlValue)).filter((row) => row !== undefined);
      const found = rows.map((row) => target.record(row[0] as number, row));
      const row = type.row(owner);
      if (row) this.update(type, row, { [member]: property.kind === 'list' ? found : found[0] });
      yield;
    }
  }

  /** Changes nothing but the file's mark, so that a transaction which may still be on its way finds another one. */
  seal(): void {
    this.run(`UPDATE "${COMMITS}" SET "count" = "count"`);
  }

  /** Answers false when the copy in memory had undone it by itself. */
  undo(): boolean {
    this.outbox.abandon();
    return this.memory.undo();
  }

  rowOfId(type: StoredType, id: SqlValue): Row | undefined {
    return type.rowOfId(id);
  }

  /** Whoever has looked already says that the id is new. */
  create(type: StoredType, given: Readonly<Record<string, unknown>>, isKnownNew = false): Row {
    const values = type.columns.map((column) => storedValue(type, column, given[column.name]));
    const lists = type.lists.map((list) => storedElements(list, given[list.name] ?? []));
    const id = values[0]!;
    if (!isKnownNew && this.rowOfId(type, id))
      throw new Error(`There is a record of ${type.name} with the id ${id} already`);

    const n = type.nextNumber();
    const row = [n, ...values];
    this.run(type.insert, row);
    for (const [place, elements] of lists.entries()) this.#append(type.lists[place]!, n, 0, elements);
    type.remember(row);
    this.log.inserted(type, n);
    return row;
  }

  /** Writes the given members that differ from what is stored. */
  update(type: StoredType, row: Row, given: Readonly<Record<string, unknown>>): void {
    const n = row[0] as number;
    const next = [...row];
    const changed: Column[] = [];
    const lists: [StoredList, readonly SqlValue[]][] = [];
    for (const [name, value] of Object.entries(given)) {
      const member = type.member(name);
      if (!member || value === undefined) continue;
      if (member instanceof StoredList) {
        lists.push([member, storedElements(member, value)]);
      } else {
        next[member.place] = storedValue(type, member, value);
        if (next[member.place] !== row[member.place]) changed.push(member);
      }
    }
    if (next[1] !== row[1]) throw new TypeError(`The id of a record of ${type.name} can't change`);

    if (changed.length > 0) {
      const settings = changed.map(({ name }) => `"${name}" = ?`).join(', ');
      this.run(`UPDATE "${type.name}" SET ${settings} WHERE "_n" = ?`, [
        ...changed.map(({ place }) => next[place]!),
        n,
      ]);
      type.forget(n);
      type.remember(next);
      this.log.changed(type, n);
    }
    for (const [list, elements] of lists) this.#replaceList(list, n, elements);
  }

  /** Deletes the records with these numbers, every link to them and their places in lists. */
  delete(type: StoredType, numbers: readonly number[]): void {
    const values = [JSON.stringify(numbers)];
    const among = 'IN (SELECT "value" FROM json_each(?))';
    for (const { type: holder, column } of type.linksHere) {
      this.#emptyLinks(holder, column, `"${column.name}" ${among}`, values);
    }
    for (const list of type.listsHere) this.#takeOut(list, `WHERE "element" ${among}`, values);
    for (const list of type.lists) this.run(`DELETE FROM "${list.table}" WHERE "owner" ${among}`, values);
    const records = this.memory.rows(`SELECT "_n", "id" FROM "${type.name}" WHERE "_n" ${among}`, values);
    this.run(`DELETE FROM "${type.name}" WHERE "_n" ${among}`, values);
    type.forgetAll();
    for (const [n, id] of records) this.log.deleted(type, n as number, id!);
  }

  /** Deletes every record of these types. */
  deleteAll(types: readonly StoredType[]): void {
    for (const type of types) {
      // Links between types that all go needn't be emptied first.
      for (const { type: holder, column } of type.linksHere) {
        if (!types.includes(holder)) this.#emptyLinks(holder, column, `"${column.name}" IS NOT NULL`);
      }
      for (const list of type.listsHere) if (!types.includes(list.owner)) this.#takeOut(list);
      for (const list of type.lists) this.run(`DELETE FROM "${list.table}"`);
      const records = this.memory.rows(`SELECT "_n", "id" FROM "${type.name}"`);
      this.run(`DELETE FROM "${type.name}"`);
      type.forgetAll();
      for (const [n, id] of records) this.log.deleted(type, n as number, id!);
    }
  }

  #emptyLinks(holder: StoredType, { name }: Column, isLink: string, values: readonly SqlValue[] = []): void {
    const holders = this.memory.rows(`SELECT "_n" FROM "${holder.name}" WHERE ${isLink}`, values);
    if (holders.length === 0) return;
    this.run(`UPDATE "${holder.name}" SET "${name}" = NULL WHERE ${isLink}`, values);
    for (const [n] of holders) {
      holder.forget(n as number);
      this.log.changed(holder, n as number);
    }
  }

  #takeOut(list: StoredList, where = '', values: readonly SqlValue[] = []): void {
    const owners = this.memory.rows(`SELECT DISTINCT "owner" FROM "${list.table}" ${where}`, values);
    if (owners.length === 0) return;
    this.run(`DELETE FROM "${list.table}" ${where}`, values);
    for (const [n] of owners) {
      list.forget(n as number);
      this.log.changed(list.owner, n as number);
    }
  }

  /** Keeps what both lists begin with, so that adding at the end writes no more than what is added. */
  #replaceList(list: StoredList, n: number, elements: readonly SqlValue[]): void {
    const before = list.elements(n);
    let kept = 0;
    while (kept < before.length && before[kept] === elements[kept]) kept++;
    if (kept === before.length && kept === elements.length) return;

    // Deletions leave gaps between the positions.
    const position = this.memory.row(
      `SELECT "position" FROM "${list.table}" WHERE "owner" = +? ORDER BY "position" LIMIT 1 OFFSET ?`,
      [n, kept - 1],
    );
    const from = kept === 0 ? 0 : (position![0] as number) + 1;
    if (kept < before.length) {
      this.run(`DELETE FROM "${list.table}" WHERE "owner" = ? AND "position" >= ?`, [n, from]);
    }
    this.#append(list, n, from, elements.slice(kept));
    list.forget(n);
    this.log.changed(list.owner, n);
  }

  #append(list: StoredList, n: number, from: number, elements: readonly SqlValue[]): void {
    if (elements.length > 0) this.run(list.insert, [n, from, JSON.stringify(elements)]);
  }
}
