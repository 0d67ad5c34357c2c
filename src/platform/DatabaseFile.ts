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

/** The database file as it was when it was held, to be read piece by piece. */
export interface HeldFile {
  readonly size: number;
  /** Answers before it returns. */
  read(at: number, length: number): Uint8Array;
  readLater(at: number, length: number): Promise<Uint8Array>;
}

/**
 * A copy of the database file that may take its place. Until then it counts for nobody, and a restart drops it. Everything
 * here answers before it returns.
 */
export interface DatabaseCopy {
  /** Like the file's own; null where it can't stand still. */
  hold(): HeldFile | null;
  write(piece: DatabasePiece): void;
  /** Brings it to the disk, whole. From then on it can only be dropped or take the file's place. */
  finish(): void;
  /** All of it counts from one moment on; after an error nobody knows whether it does. */
  replace(): void;
  drop(): void;
}

/** The database file of the register. */
export interface DatabaseFile {
  /** Sizes in bytes and the version number stored with the file; all 0 when there is no file yet. */
  state(): Promise<{
    readonly total: number;
    readonly used: number;
    readonly version: number;
    /** What has been written since the log was last brought into the file. */
    readonly log: number;
    /** Somebody else reads the file, say for a backup. */
    readonly isRead: boolean;
  }>;
  /** Gives unused space back to the disk. */
  compact(): Promise<void>;
  /** Looks through the whole file beside the register's own work. */
  isWhole(): Promise<boolean>;
  /** What a statement finds in the whole file, one value of each row, as JSON. The register goes on meanwhile. */
  ids(sql: string, values: readonly SqlValue[]): Promise<string>;
  /** The whole file, empty when there is none yet. Its buffer has room at the end, where the file can grow. */
  read(): Promise<Uint8Array>;
  /**
   * Brings the log into the file and lets that stand still, while writes go on into a new log. Answers before it
   * returns. An earlier held file can't be read any more, even when there is none now: then `read` is the only way.
   */
  hold(): HeldFile | null;
  /**
   * Answers before it returns. After an error nothing of the transaction is left in the file; only after an
   * `AnswerLostError` nobody knows.
   */
  write(piece: DatabasePiece): void;
  /** Drops a transaction of which some pieces were written. */
  abandon(): void;
  /** Fails, and leaves nothing, where the disk has no room for both. Nobody may write to the file meanwhile. */
  copy(): DatabaseCopy;
}
