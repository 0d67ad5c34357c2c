export type SqlValue = string | number | null;

/** A piece of a write transaction: each run names one of the statements by its place and binds its values. */
export type DatabasePiece = {
  /** The transaction begins with this piece; whatever is left of an earlier one is dropped. */
  readonly first: boolean;
  readonly statements: readonly string[];
  readonly runs: readonly (readonly [statement: number, ...values: SqlValue[]])[];
  /** The transaction ends with this piece, and is on the disk when `write` returns. */
  readonly last: boolean;
};

/** The database file of the register. */
export interface DatabaseFile {
  /** Sizes in bytes and the version number stored with the file; all 0 when there is no file yet. */
  state(): Promise<{ readonly total: number; readonly used: number; readonly version: number }>;
  /** Gives unused space back to the disk. */
  compact(): Promise<void>;
  /** Looks through the whole file beside the register's own work. */
  isWhole(): Promise<boolean>;
  /** The whole file, empty when there is none yet. Its buffer has room at the end, where the file can grow. */
  read(): Promise<Uint8Array>;
  /**
   * Answers before it returns. After an error nothing of the transaction is left in the file; only after an
   * `AnswerLostError` nobody knows.
   */
  write(piece: DatabasePiece): void;
  /** Drops a transaction of which some pieces were written. */
  abandon(): void;
}
