import type { PlainRecord } from '../../platform/PlainReading';
import type { TypeName } from '../schema/schemas';
import type { Conditions } from './conditions';
import type { IdOf, ListName, NewRecord, RecordChanges, ScalarName, Stored } from './Stored';

/**
 * What one committed transaction did to the records that a listener follows. All three are empty after the
 * connection to the file was lost and found again: then anything may have changed.
 */
export type Changes<N extends TypeName> = {
  readonly inserted: readonly Stored<N>[];
  readonly changed: readonly Stored<N>[];
  /** The keys only: the records are gone, or no longer belong to the followed set. */
  readonly deleted: readonly IdOf<N>[];
};

export type ChangeListener<N extends TypeName> = (changes: Changes<N>) => void;

/** Records of one type, read when asked for; in order of creation unless sorted. */
export interface Query<N extends TypeName> extends Iterable<Stored<N>> {
  /** Several calls, and several members of one call, must all hold. */
  where(conditions: Conditions<N>): Query<N>;
  /** At least one of these must hold. */
  whereAny(alternatives: readonly Conditions<N>[]): Query<N>;
  /** Names come as people look for them, "Éclair" beside "eau"; a second call orders what the first leaves equal. */
  sortBy(property: ScalarName<N>, direction?: 'ascending' | 'descending'): Query<N>;
  limit(most: number): Query<N>;
  /** Reads these lists of all records together: for screens that show a page of them with what they hold. */
  readAhead(...lists: readonly ListName<N>[]): Query<N>;
  toArray(): Stored<N>[];
  /** Copies for what leaves the register; far faster than going through live records. */
  toPlain(): PlainRecord[];
  /**
   * For what may have to go through years of records. Nobody waits for it, also where the page holds only a part of
   * them; a record may be gone, or changed, when its id arrives. It knows nothing of a running transaction.
   */
  ids(): Promise<IdOf<N>[]>;
  first(): Stored<N> | null;
  count(): number;
  exists(): boolean;
  /** Hears of each commit that touches this set; returns the function that ends it. */
  listen(listener: ChangeListener<N>): () => void;
}

/** Work that goes on whenever it is asked to. */
export type Steps<R> = Iterator<unknown, R>;

/** The register's records. Every read is answered from memory; a write has reached the disk when it returns. */
export interface ObjectStore {
  readonly isClosed: boolean;
  readonly schemaVersion: number;
  /** True inside a write transaction. */
  readonly isWriting: boolean;
  /**
   * Runs the work as one transaction and returns its result; an exception undoes everything and is passed on.
   * After an exception nothing was stored, with one exception: a `CommitUnknownError` says that the device's answer
   * was lost. Its `outcome` tells whether the transaction was stored, as soon as the device can be asked:
   *
   *     if (error instanceof CommitUnknownError && (await error.outcome) === 'stored') …
   *
   * Until then this store takes no writes. The records read afterwards are those of the file.
   */
  write<R>(work: () => R): R;
  /**
   * A `write` for what replaces or deletes most of the data, however much that is. Listeners hear that anything may have
   * changed.
   */
  rebuild<R>(work: () => R): R;
  /**
   * The same for what takes minutes: between its steps the page draws. Whoever reads then sees what was stored before, all
   * of it, and nobody else can write until the end.
   */
  rebuildInSteps<R>(work: () => Steps<R>): Promise<R>;
  /**
   * Nobody reads the new records of these types until `connect` is called, so that a rebuild which has emptied them needn't
   * hold them in the page. Of several with the same id the last one stays.
   */
  readLater(...types: TypeName[]): void;
  /**
   * This link or list will lead to the records with these ids, as far as they are there when `connect` is called. Until then
   * types that a rebuild has emptied have no index but that of their ids.
   */
  connectLater(record: Stored<TypeName>, member: string, ids: readonly unknown[]): void;
  connect(): Generator<void, void>;
  /** Refuses a missing required value, a value of the wrong kind and an id that exists. */
  create<N extends TypeName>(type: N, values: NewRecord<N>): Stored<N>;
  /** Changes only the members given on an existing record; a new one needs every required value. */
  createOrUpdate<N extends TypeName>(type: N, values: RecordChanges<N>): Stored<N>;
  /** Also empties every link to the record and takes it out of every list. */
  delete<N extends TypeName>(records: Stored<N> | Iterable<Stored<N>>): void;
  /** Deletes every record of these types. */
  deleteAll(...types: TypeName[]): void;
  find<N extends TypeName>(type: N, id: IdOf<N>): Stored<N> | null;
  all<N extends TypeName>(type: N): Query<N>;
  /**
   * Rises with every change to the type's records, also inside a running transaction: what was read from them
   * is still right as long as this is the same.
   */
  revision(type: TypeName): number;
  close(): void;
}
