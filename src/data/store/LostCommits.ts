import { type CommitOutcome, CommitUnknownError } from './CommitUnknownError';

type Lost = { readonly mark: number; readonly settle: (outcome: CommitOutcome) => void };

/** Transactions whose answer was lost, until the file tells what became of them. */
export class LostCommits {
  #lost: readonly Lost[] = [];

  get isEmpty(): boolean {
    return this.#lost.length === 0;
  }

  /** If the file holds it, it bears this mark. */
  add(mark: number, cause: unknown): CommitUnknownError {
    const outcome = new Promise<CommitOutcome>((settle) => {
      this.#lost = [...this.#lost, { mark, settle }];
    });
    return new CommitUnknownError(cause, outcome);
  }

  /** Looks for them in the file as it was found: any later commit gives it another mark. */
  settleStored(found: number): void {
    for (const { mark, settle } of this.#lost) if (mark === found) settle('stored');
    this.#lost = this.#lost.filter(({ mark }) => mark !== found);
  }

  /** The file has got another mark: none of them can be stored any more. */
  refuseRest(): void {
    for (const { settle } of this.#lost) settle('refused');
    this.#lost = [];
  }
}
