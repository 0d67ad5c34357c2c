/** A backup in a file, which may be too large to be held whole. It may also stand there as an answer of the cloud. */
export type BackupFile = {
  readonly file: string;
  /** Made for one restore only. */
  readonly isTemporary?: boolean;
};
