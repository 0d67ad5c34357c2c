export type CommitOutcome = 'stored' | 'refused';

/** A transaction was sent to the file and its answer was lost: it may have been stored. */
export class CommitUnknownError extends Error {
  override readonly name = 'CommitUnknownError';

  constructor(
    cause: unknown,
    /** Known once the database is open again, before anybody writes; never fails, but waits as long as that takes. */
    readonly outcome: Promise<CommitOutcome>,
  ) {
    super('Nobody knows whether the transaction was stored', { cause });
  }
}
