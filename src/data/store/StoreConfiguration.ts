import type { SqlValue } from '../../platform/DatabaseFile';
import type { Schema } from '../schema/schemas';
import type { ObjectStore } from './ObjectStore';

/**
 * What an upgrade works with, inside the one transaction in which it runs. Types, properties and lists that the
 * file lacked are there, empty. A property that has another kind than before keeps its old values in a column
 * named `<property>_before`; that one, and whatever no longer belongs to a type, goes when the upgrade is over.
 */
export type Upgrade = {
  /** The version that the file was stored with. */
  readonly from: number;
  readonly realm: ObjectStore;
  /**
   * One statement over whole tables. A table is named like its type, a column like its property; a date is a
   * number of milliseconds, a boolean 0 or 1, and a link the `_n` of the other record. The file gets the same
   * statement, so it must mean the same there: bind the time and new ids, don't let SQL make them.
   */
  run(sql: string, ...values: SqlValue[]): void;
};

export type StoreConfiguration = {
  readonly schemas: readonly Schema[];
  readonly schemaVersion: number;
  /** Runs once on a file of a lower version, before anybody else sees it. */
  readonly upgrade: (upgrade: Upgrade) => void;
  /** Decides from the size of the file and of what it holds, in bytes, whether to give space back at opening. */
  readonly shouldCompact: (total: number, used: number) => boolean;
};
