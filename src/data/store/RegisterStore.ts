/*
 * Keeps a copy of the database for reading and passes writes on to the database file. A write runs
 * its work in a transaction over that copy, saves it to the file and then tells the followers; a
 * rebuild works in a second copy, which replaces the file and is then taken up here. The running
 * transaction decides which copy is read, so reads inside it see its state. Open has to come
 * first, and once the store is cut off it refuses writes until it is opened again.
 */
import type { HeldFile, SqlValue } from '../../platform/DatabaseFile';
import { DISK_IS_FULL } from '../../platform/Files';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { nextTurn } from '../../platform/time/nextTurn';
import type { TypeName } from '../schema/schemas';
import { Followers } from './Followers';
import { LogWatch } from './LogWatch';
import { LostCommits } from './LostCommits';
import { type Inside, insideOf } from './liveRecord';
import { loadDatabase } from './loadDatabase';
import type { MemoryDatabase } from './MemoryDatabase';
import type { ObjectStore, Query, Steps } from './ObjectStore';
import { RebuildTransaction } from './RebuildTransaction';
import type { StoreConfiguration } from './StoreConfiguration';
import type { IdOf, NewRecord, RecordChanges, Stored } from './Stored';
import { type Home, StoredType } from './StoredType';
import { StoreQuery } from './StoreQuery';
import { storedValue } from './storedValue';
import { COMMITS, statisticsOf } from './tables';
import { toEnd } from './toEnd';
import { hasOtherShape, updateShape } from './updateShape';
import { WriteTransaction } from './WriteTransaction';

/** So many milliseconds of a rebuild go by until the page may draw. */
const STEP = 250;

const CUT_OFF = 'The connection to the database file was lost';

/** The object store over the page's copy of the database, whose changes go to the file. */
export class RegisterStore implements ObjectStore, Home {
  readonly #configuration: StoreConfiguration;
  readonly #onCutOff: () => void;
  readonly #types: ReadonlyMap<string, StoredType>;
  readonly #followers = new Followers();
  readonly #read: MemoryDatabase['rows'] = (sql, values) => this.memory.rows(sql, values);
  #memory: MemoryDatabase | undefined;
  #transaction: WriteTransaction | undefined;
  #rebuilding: Promise<void> | undefined;
  /** The file may have moved on without this copy, which still answers reads. */
  #isCutOff = false;
  #endOfConnection = () => {};
  readonly #lost = new LostCommits();
  readonly #log = new LogWatch();
  #lastWrite = 0;

  constructor(
    configuration: StoreConfiguration,
    /** This copy takes no more writes until it is opened again. */
    onCutOff = () => {},
  ) {
    this.#onCutOff = onCutOff;
    this.#configuration = configuration;
    this.#types = new Map(configuration.schemas.map((schema) => [schema.name, new StoredType(schema, this)]));
    // A second pass, because a link may point to a type that comes later in the schemas, and
    // type() throws for a name that is not in the map yet.
    for (const type of this.#types.values()) {
      for (const column of type.columns) {
        if (column.property.kind === 'link')
          this.type(column.property.target).linksHere.push({ type, column });
      }
      for (const list of type.lists) list.target?.listsHere.push(list);
    }
  }

  get schemaVersion(): number {
    return this.#configuration.schemaVersion;
  }

  /**
   * A rebuild in steps sets #transaction only while a step runs. Between two steps the store
   * therefore counts as closed, though memory still answers reads from the old copy.
   */
  get isClosed(): boolean {
    return !this.#memory || this.#isCutOff || (this.#rebuilding !== undefined && !this.#transaction);
  }

  /** Resolves when the rebuild that runs in steps is over; none without one. */
  get rebuilt(): Promise<void> | undefined {
    return this.#rebuilding;
  }

  get isWriting(): boolean {
    return this.#transaction !== undefined;
  }

  get memory(): MemoryDatabase {
    const memory = this.#transaction?.memory ?? this.#memory;
    if (!memory) throw new Error('The database is closed');
    return memory;
  }

  type(name: string): StoredType {
    const type = this.#types.get(name);
    if (!type) throw new TypeError(`There is no stored type ${name}`);
    return type;
  }

  /** Opens the database, or opens it again; records read earlier go on showing what is stored. */
  async open(): Promise<void> {
    // If the store is open after the rebuild, there is nothing left to do; if it was closed or cut
    // off meanwhile, the opening goes on.
    if (this.#rebuilding) {
      await this.#rebuilding;
      if (!this.isClosed) return;
    }
    await platform.connection.reopen();
    // The old copy is not closed until the new one is up to date, so that the catch below can put
    // it back for reading.
    const before = this.#memory;
    this.#memory = await loadDatabase(this.#configuration);
    this.#log.left(0);
    this.#isCutOff = !platform.connection.isOpen;
    try {
      // Has to come before the first write here, which would change the mark that the lost commits
      // are compared with.
      if (!this.#lost.isEmpty) this.#lost.settleStored(markOf(this.memory));
      // The write that follows runs #bringUpToDate once more. Going from version 3 to 5, the
      // rebuild already stores 5, so the write finds 5 and doesn't call upgrade a second time.
      if (this.#memory.isPaged && this.#isOutdated) this.rebuild(() => this.#bringUpToDate());
      this.write(() => {
        this.#bringUpToDate();
        if (!this.#lost.isEmpty) this.#running.seal();
      });
      this.#memory.advise(statisticsOf(this.#configuration.schemas));
      this.#followers.reloaded();
    } catch (error) {
      this.#memory.close();
      this.#memory = before;
      this.#isCutOff = true;
      throw error;
    }
    before?.close();
    this.#fetchAhead(this.#memory);
    this.#endOfConnection();
    this.#endOfConnection = platform.connection.onLost(() => this.#cutOff());
    // Comes last, so that after a failed opening the commits still in doubt wait for the next one.
    this.#lost.refuseRest();
  }

  close(): void {
    if (this.#transaction) throw new Error('The database can’t be closed inside a write transaction');
    this.#endOfConnection();
    this.#memory?.close();
    this.#memory = undefined;
  }

  write<R>(work: () => R): R {
    if (this.#transaction) throw new Error('A write transaction is running already; they can’t be nested');
    if (this.#rebuilding) throw new Error('The database is being replaced');
    if (this.#isCutOff) throw new Error(CUT_OFF);
    const transaction = new WriteTransaction(this.memory, platform.database);
    this.#transaction = transaction;
    let result: R;
    try {
      result = work();
      // An asynchronous function would go on changing records after its transaction had ended.
      // What it did before its first await is undone by this throw.
      if (result instanceof Promise) throw new Error('The work of a write transaction can’t be asynchronous');
      transaction.save();
    } catch (error) {
      const isUndone = this.#undo(transaction);
      // With a mark, the commit may or may not be in the file. #lose keeps the mark for the next
      // opening to settle and cuts the store off. Without one, undoing the change in this copy is
      // enough, unless the connection is gone or the undoing itself failed.
      if (transaction.mark !== undefined) throw this.#lose(transaction.mark, error);
      if (!platform.connection.isOpen) this.#cutOff();
      else if (!isUndone) this.#takeUpAnew();
      this.#lookAgain();
      throw error;
    }
    // Cleared before the followers are told, or a write begun by one of them would be refused as
    // nested.
    this.#transaction = undefined;
    this.#lastWrite = Date.now();
    // The change is saved by now. A follower that throws can't turn it into a failed write: the
    // error is logged, the store is cut off, and the caller still gets the result.
    this.#orOpenAnew(() => this.#followers.tell(transaction.log));
    return result;
  }

  /**
   * When the disk fills up during the rebuild, the work runs a second time in a plain write, so it
   * must not count on running once.
   */
  rebuild<R>(work: () => R): R {
    try {
      const transaction = this.#beginRebuild();
      if (transaction) {
        const result = this.#within(transaction, work);
        this.#replaceFile(transaction);
        return result;
      }
    } catch (error) {
      // It takes longer in the file itself, but deleting may be what makes room again.
      if (!DISK_IS_FULL.test(messageOf(error))) throw error;
    }
    return this.write(work);
  }

  /**
   * Between steps the page can draw and read the old copy, while write throws because #rebuilding
   * is set. Where no copy can stand still, all steps run at once in a plain write.
   */
  async rebuildInSteps<R>(work: () => Steps<R>): Promise<R> {
    const transaction = this.#beginRebuild();
    if (!transaction) return this.write(() => toEnd(work()));
    const { memory } = this;
    let end = () => {};
    this.#rebuilding = new Promise((resolve) => {
      end = resolve;
    });
    let result: R;
    try {
      const steps = this.#within(transaction, work);
      for (;;) {
        const step = this.#within(transaction, () => runFor(STEP, steps));
        if (step.done) {
          result = step.value;
          break;
        }
        await nextTurn();
        // During the pause the store may have been closed or cut off. #dropRebuild always throws,
        // which ends the loop.
        if (this.#memory !== memory || this.#isCutOff) this.#dropRebuild(transaction, new Error(CUT_OFF));
      }
    } finally {
      // Whoever waits for this promise goes on only after the current code has run, so
      // #replaceFile below, which has no await, is over before a waiting open looks at the store
      // again.
      this.#rebuilding = undefined;
      end();
    }
    this.#replaceFile(transaction);
    return result;
  }

  readLater(...names: TypeName[]): void {
    this.#running.readLater(names.map((name) => this.type(name)));
  }

  connectLater(record: Stored<TypeName>, member: string, ids: readonly unknown[]): void {
    const { type, n } = insideOf(record)!;
    this.#running.connectLater(type, member, n, ids);
  }

  *connect(): Generator<void, void> {
    yield* this.#running.connect();
    for (const type of this.#types.values()) type.forgetAll();
  }

  create<N extends TypeName>(name: N, values: NewRecord<N>): Stored<N> {
    const type = this.type(name);
    const row = this.#running.create(type, values);
    return type.record(row[0] as number, row) as Stored<N>;
  }

  createOrUpdate<N extends TypeName>(name: N, values: RecordChanges<N>): Stored<N> {
    const type = this.type(name);
    const transaction = this.#running;
    const row = transaction.rowOfId(type, storedValue(type, type.columns[0]!, values.id));
    if (!row) {
      const made = transaction.create(type, values, true);
      return type.record(made[0] as number, made) as Stored<N>;
    }
    transaction.update(type, row, values);
    // Without the row, unlike above: the one found holds the values from before the update.
    return type.record(row[0] as number) as Stored<N>;
  }

  setField({ type, row }: Inside, field: string, value: unknown): void {
    if (!type.member(field)) throw new TypeError(`${type.name}.${field} doesn't exist`);
    this.#running.update(type, row, { [field]: value ?? null });
  }

  /**
   * Groups everything by type before deleting anything. A foreign record thus throws while all are
   * still there, and a query passed in is read to its end before its own records go. Two articles
   * and one ticket make two calls, with two numbers and one.
   */
  delete<N extends TypeName>(records: Stored<N> | Iterable<Stored<N>>): void {
    const transaction = this.#running;
    const numbers = new Map<StoredType, number[]>();
    for (const record of insideOf(records) ? [records] : (records as Iterable<unknown>)) {
      const inside = insideOf(record);
      if (inside?.type.home !== this) throw new TypeError('Only a record of this database can be deleted');
      const among = numbers.get(inside.type);
      if (among) among.push(inside.n);
      else numbers.set(inside.type, [inside.n]);
    }
    for (const [type, among] of numbers) transaction.delete(type, among);
  }

  deleteAll(...names: TypeName[]): void {
    this.#running.deleteAll(names.map((name) => this.type(name)));
  }

  find<N extends TypeName>(name: N, id: IdOf<N>): Stored<N> | null {
    const type = this.type(name);
    const value = (id as SqlValue | undefined) ?? null;
    // It may come from another machine, and SQLite would copy a list of any length that is only claimed.
    if (typeof value === 'object' && value) throw new TypeError(`${name}.id takes a text or a number`);
    const row = this.#transaction ? this.#transaction.rowOfId(type, value) : type.rowOfId(value);
    return row ? (type.record(row[0] as number, row) as Stored<N>) : null;
  }

  revision(name: TypeName): number {
    return this.type(name).revision;
  }

  all<N extends TypeName>(name: N): Query<N> {
    return new StoreQuery<N>(this.type(name), this.#followers);
  }

  /** To be called now and then. */
  async shortenLog(): Promise<void> {
    if (this.isClosed || !this.memory.isPaged) return;
    if (!this.#log.isDue(await platform.database.state(), this.#lastWrite)) return;
    this.renew();
    this.#log.left((await platform.database.state()).log);
  }

  /**
   * A copy of a large file fetches from it, so that it must stand still, and the log grows. This begins both anew,
   * within one step: it takes some tenths of a second.
   */
  renew(): void {
    if (this.isClosed || this.#transaction || !this.memory.isPaged) return;
    // What this copy still lacks may have changed in the file.
    this.#orOpenAnew(() => this.#takeUp(markOf(this.memory)));
  }

  /** The file holds what it holds, whatever fails here: the next opening catches up on it. */
  #orOpenAnew(step: () => void): void {
    try {
      step();
    } catch (error) {
      console.error('[data] The database has to be opened anew:', error);
      this.#cutOff();
    }
  }

  /** Takes the copy of the file up anew, which must have this mark. */
  #takeUp(mark: number): void {
    // The new copy is made and compared before the old one goes. If the marks differ, the old one
    // stays in place and the caller decides: renew cuts the store off, #replaceFile counts the
    // commit as lost.
    const before = this.memory;
    const renewed = this.#copyOf(platform.database.hold());
    if (markOf(renewed) !== mark) {
      renewed.close();
      throw new Error('The database file has seen another writer');
    }
    this.#memory = renewed;
    before.close();
    this.#fetchAhead(renewed);
  }

  #copyOf(held: HeldFile | null): MemoryDatabase {
    if (!held) throw new Error('The database file can’t stand still');
    const copy = this.memory.renewed(held);
    try {
      copy.advise(statisticsOf(this.#configuration.schemas));
      return copy;
    } catch (error) {
      copy.close();
      throw error;
    }
  }

  /** None where a copy can't stand still, as on some disks in the network: there the file itself is changed. */
  #beginRebuild(): RebuildTransaction | null {
    if (this.#transaction || this.isClosed) throw new Error('The database can’t be replaced now');
    const copy = platform.database.copy();
    try {
      if (!copy.hold()) {
        copy.drop();
        return null;
      }
      return new RebuildTransaction(copy, (held) => this.#copyOf(held));
    } catch (error) {
      copy.drop();
      throw error;
    }
  }

  /** Does some of the work; when it fails, everything is as it was before the rebuild. */
  #within<R>(transaction: RebuildTransaction, work: () => R): R {
    this.#turnTo(transaction);
    try {
      return work();
    } catch (error) {
      return this.#dropRebuild(transaction, error);
    } finally {
      this.#turnTo(undefined);
    }
  }

  #turnTo(transaction: WriteTransaction | undefined): void {
    // The rebuild's copy and the store's differ, so what the types remember of one must not answer
    // for the other, on the way in as well as out.
    this.#transaction = transaction;
    for (const type of this.#types.values()) type.forgetAll();
  }

  #dropRebuild(transaction: RebuildTransaction, error: unknown): never {
    transaction.undo();
    if (!platform.connection.isOpen) this.#cutOff();
    throw error;
  }

  /**
   * Two tries, as the failures differ: until finish is done the rebuild can be dropped and the
   * store goes on, but once replace has begun its outcome is in doubt, so the commit counts as
   * lost.
   */
  #replaceFile(transaction: RebuildTransaction): void {
    try {
      transaction.finish();
    } catch (error) {
      this.#dropRebuild(transaction, error);
    }
    try {
      transaction.replace();
      this.#takeUp(transaction.mark!);
    } catch (error) {
      throw this.#lose(transaction.mark!, error);
    }
    this.#lastWrite = Date.now();
    this.#orOpenAnew(() => {
      for (const type of this.#types.values()) type.reloaded();
      this.#followers.reloaded();
    });
  }

  #fetchAhead(memory: MemoryDatabase): void {
    this.#log.restart();
    memory.fetchAhead().catch((error) => {
      // Whatever is needed is asked for again.
      if (memory === this.#memory && platform.connection.isOpen)
        console.error('[data] The database could not be fetched ahead:', error);
    });
  }

  get #storedVersion(): number {
    return this.memory.row('PRAGMA user_version')![0] as number;
  }

  /** A new one isn't. */
  get #isOutdated(): boolean {
    // SQLite gives a new file version 0. A file stored with 7 is outdated for a schemaVersion of
    // 8, and also for 7 if its tables differ from the schemas.
    const { schemas, schemaVersion } = this.#configuration;
    const from = this.#storedVersion;
    return from > 0 && (from !== schemaVersion || hasOtherShape(this.#read, schemas));
  }

  #bringUpToDate(): void {
    const { schemas, schemaVersion, upgrade } = this.#configuration;
    const transaction = this.#running;
    const from = this.#storedVersion;
    updateShape(
      this.#read,
      schemas,
      (sql) => transaction.runWhole(sql),
      () => {
        for (const type of this.#types.values()) type.reloaded();
        // A new file has nothing to convert, and at the same version only the shape can have
        // changed.
        if (from === 0 || from === schemaVersion) return;
        upgrade({
          from,
          realm: this,
          run: (sql, ...values) => {
            // SQL goes past the records, so the types must forget what they hold; otherwise the
            // upgrade could read old values right after its own statement.
            transaction.runWhole(sql, values);
            for (const type of this.#types.values()) type.forgetAll();
          },
        });
      },
    );
    if (from !== schemaVersion) transaction.run(`PRAGMA user_version = ${schemaVersion}`);
  }

  #lose(mark: number, cause: unknown): Error {
    const error = this.#lost.add(mark, cause);
    this.#cutOff();
    return error;
  }

  /**
   * The flag is set before the call, so a callback that leads back here ends at once, and onCutOff
   * hears of it a single time until the store is opened again.
   */
  #cutOff(): void {
    if (this.#isCutOff) return;
    this.#isCutOff = true;
    this.#onCutOff();
  }

  #undo(transaction: WriteTransaction): boolean {
    this.#transaction = undefined;
    const isUndone = transaction.undo();
    for (const type of this.#types.values()) type.forgetAll();
    return isUndone;
  }

  /** After a failure of SQLite itself nobody can tell what this copy holds. */
  #takeUpAnew(): void {
    // A copy that isn't paged can't be renewed in place, so only another opening helps.
    if (this.memory.isPaged) this.renew();
    else this.#cutOff();
  }

  /** Whoever began to follow records in a transaction that was undone may have seen some of its own. */
  #lookAgain(): void {
    // The next opening does it.
    if (!this.#isCutOff) this.#orOpenAnew(() => this.#followers.lookAgain());
  }

  get #running(): WriteTransaction {
    if (!this.#transaction) throw new Error('Records can only be changed inside a write transaction');
    return this.#transaction;
  }
}

/** Every commit gives the file another one. */
const markOf = (memory: MemoryDatabase) => memory.row(`SELECT "count" FROM "${COMMITS}"`)![0] as number;

/** Goes on with the work for so many milliseconds, unless it ends before. */
function runFor<R>(milliseconds: number, steps: Steps<R>): IteratorResult<unknown, R> {
  // At least one step runs, and the clock is read only between steps, so a long one can overrun.
  // With 250 milliseconds and steps of 100 it returns after the third, at 300.
  const end = performance.now() + milliseconds;
  for (;;) {
    const step = steps.next();
    if (step.done || performance.now() >= end) return step;
  }
}
