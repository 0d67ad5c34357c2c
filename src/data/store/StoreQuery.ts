/*
 * Builds up a search over one stored type and runs it as SQL on the copy in memory. Conditions,
 * sort keys, a limit and lists to read ahead gather in an immutable set of parts; each refining
 * call returns a new query and reads no records. The reading methods turn those parts into one SQL
 * ending with its bound values, then give live records, plain records, ids, numbers or a count.
 * Two further members tell from the parts alone how far changes elsewhere can alter the result.
 */
import type { SqlValue } from '../../platform/DatabaseFile';
import { type PlainRecord, plainRecord } from '../../platform/PlainReading';
import { platform } from '../../platform/platform';
import { indexes } from '../schema/indexes';
import type { TypeName } from '../schema/schemas';
import { allOf, anyOf, type Compiled, compileConditions } from './compileConditions';
import type { Conditions } from './conditions';
import type { Followers } from './Followers';
import type { ChangeListener, Query } from './ObjectStore';
import type { IdOf, ListName, ScalarName, Stored } from './Stored';
import type { StoredList } from './StoredList';
import type { Row, StoredType } from './StoredType';

type Parts = {
  readonly conditions: readonly Compiled[];
  readonly order: readonly string[];
  readonly most?: number;
  readonly lists?: readonly string[];
};

/** SQLite has this function in the page only. */
const PAGES_OWN = /reading_order/;

export class StoreQuery<N extends TypeName> implements Query<N> {
  readonly #followers: Followers;
  readonly #parts: Parts;

  constructor(
    readonly type: StoredType,
    followers: Followers,
    parts: Parts = { conditions: [], order: [] },
  ) {
    this.#followers = followers;
    this.#parts = parts;
  }

  where(conditions: Conditions<N>): Query<N> {
    return this.#with({ conditions: [...this.#parts.conditions, compileConditions(this.type, conditions)] });
  }

  /**
   * No alternatives at all compile to FALSE, so an empty array finds nothing, whereas an empty
   * object given to `where` finds everything.
   */
  whereAny(alternatives: readonly Conditions<N>[]): Query<N> {
    const any = anyOf(alternatives.map((conditions) => compileConditions(this.type, conditions)));
    return this.#with({ conditions: [...this.#parts.conditions, any] });
  }

  sortBy(property: ScalarName<N>, direction: 'ascending' | 'descending' = 'ascending'): Query<N> {
    const kind = this.type.member(property)?.property.kind;
    if (!kind || kind === 'link' || kind === 'list' || kind === 'textList') {
      throw new TypeError(`Records of ${this.type.name} can't be sorted by ${property}`);
    }
    // An id or a column that is part of an index sorts by its bare value, since wrapping it in a
    // function would keep SQLite from using the index order.
    const isCode =
      property === 'id' || indexes[this.type.name]?.some(({ on }) => on.includes(property as never));
    // The raw text comes second to settle ties: descending by an unindexed text `name` gives
    // `reading_order("name") DESC, "name" DESC`.
    const keys =
      kind === 'text' && !isCode ? [`reading_order("${property}")`, `"${property}"`] : [`"${property}"`];
    const order = keys.map((key) => `${key} ${direction === 'descending' ? 'DESC' : 'ASC'}`);
    // Keys are appended, so the first `sortBy` call decides and later ones only break its ties.
    return this.#with({ order: [...this.#parts.order, ...order] });
  }

  limit(most: number): Query<N> {
    if (!Number.isSafeInteger(most) || most < 0) throw new RangeError(`${most} isn't a number of records`);
    // The smallest limit wins in whatever order they come: 10 then 3 gives 3, and so does 3 then
    // 10. Zero is allowed and finds nothing.
    return this.#with({ most: Math.min(most, this.#parts.most ?? most) });
  }

  readAhead(...lists: readonly ListName<N>[]): Query<N> {
    // Replaces the lists named by an earlier call, unlike conditions and sort keys, which add up.
    return this.#with({ lists });
  }

  toArray(): Stored<N>[] {
    const { type } = this;
    const { sql, values } = this.#rest();
    const rows: Row[] = type.home.memory.rows(type.select + sql, values);
    // Fills each list's cache with one question for all the rows found, instead of one per record
    // when the lists are read.
    for (const name of this.#parts.lists ?? [])
      (type.member(name) as StoredList).readAhead(rows.map(([n]) => n as number));
    return rows.map((row) => type.record(row[0] as number, row) as Stored<N>);
  }

  toPlain(): PlainRecord[] {
    const { plain, home } = this.type;
    const { sql, values } = this.#rest();
    return home.memory.rows(plain.select + sql, values).map((row) => plainRecord(plain, row));
  }

  async ids(): Promise<IdOf<N>[]> {
    const { memory } = this.type.home;
    const { sql, values } = this.#rest();
    const question = `SELECT "id" FROM "${this.type.name}"${sql}`;
    // The test looks at the finished SQL, so a single sort key with `reading_order` keeps the
    // question in the page even when the memory is paged.
    return memory.isPaged && !PAGES_OWN.test(question)
      ? JSON.parse(await platform.database.ids(question, values))
      : memory.rows(question, values).map(([id]) => id as IdOf<N>);
  }

  first(): Stored<N> | null {
    return this.limit(1).toArray()[0] ?? null;
  }

  count(): number {
    const { type } = this;
    const parts = this.#parts;
    const { sql, values } = allOf(parts.conditions);
    // Sorting is left out because it can't alter a count. With a limit the rows are cut in an
    // inner SELECT, as a LIMIT beside `count(*)` would cut only the single result row: 50 matches
    // under a limit of 10 count as 10.
    const counted =
      parts.most === undefined
        ? `SELECT count(*) FROM "${type.name}" WHERE ${sql}`
        : `SELECT count(*) FROM (SELECT 1 FROM "${type.name}" WHERE ${sql} LIMIT +?)`;
    return type.home.memory.row(counted, this.#withLimit(values))![0] as number;
  }

  exists(): boolean {
    return this.limit(1).count() > 0;
  }

  [Symbol.iterator](): Iterator<Stored<N>> {
    // All rows are read before the first step, so writes made during a loop don't change which
    // records it visits.
    return this.toArray()[Symbol.iterator]();
  }

  listen(listener: ChangeListener<N>): () => void {
    return this.#followers.add(
      this as unknown as StoreQuery<TypeName>,
      listener as unknown as ChangeListener<TypeName>,
    );
  }

  get isWholeType(): boolean {
    // Sort keys and read-ahead lists don't matter here, since neither lets a record in or out.
    return this.#parts.conditions.length === 0 && this.#parts.most === undefined;
  }

  /** True when changes to other records than its own may let one in or out. */
  dependsOnMore(changed: ReadonlyMap<StoredType, unknown>): boolean {
    const { type } = this;
    const parts = this.#parts;
    // Under a limit one record's change can move another: with a limit of 3, deleting the second
    // lets the fourth in.
    if (parts.most !== undefined && changed.has(type)) return true;
    return parts.conditions.some(({ through }) => through.some((other) => changed.has(other)));
  }

  /** Those of its records that are among these. */
  among(numbers: readonly number[]): StoreQuery<N> {
    // The numbers travel as one JSON value, so the SQL stays the same however many there are; an
    // empty array matches nothing.
    const isOne = '"_n" IN (SELECT "value" FROM json_each(+?))';
    const condition = { sql: isOne, values: [JSON.stringify(numbers)], through: [] };
    return this.#with({ conditions: [...this.#parts.conditions, condition] });
  }

  numbers(): number[] {
    const { type } = this;
    const { sql, values } = this.#rest();
    return type.home.memory.rows(`SELECT "_n" FROM "${type.name}"${sql}`, values).map(([n]) => n as number);
  }

  /** What follows FROM, and its values. */
  #rest(): Pick<Compiled, 'sql' | 'values'> {
    const { conditions, order, most } = this.#parts;
    const { sql, values } = allOf(conditions);
    const limit = most === undefined ? '' : ' LIMIT +?';
    // Ending on `"_n"` gives ties a fixed order. Conditions apply before the limit, even if
    // `limit` was called first.
    return {
      sql: ` WHERE ${sql} ORDER BY ${[...order, '"_n"'].join(', ')}${limit}`,
      values: this.#withLimit(values),
    };
  }

  #withLimit(values: readonly SqlValue[]): readonly SqlValue[] {
    // The limit's placeholder stands last in the SQL, so its value must come after those of the
    // conditions.
    return this.#parts.most === undefined ? values : [...values, this.#parts.most];
  }

  #with(parts: Partial<Parts>): StoreQuery<N> {
    return new StoreQuery<N>(this.type, this.#followers, { ...this.#parts, ...parts });
  }
}
