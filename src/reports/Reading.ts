/** What goes with a question that may take long. */
export type Reading = {
  /** Whoever asked wants no answer any more. */
  readonly signal: AbortSignal;
  /** Hears how much is read, from 0 to 1. */
  readonly onProgress: (share: number) => void;
};

/** One of two readings, each of which is half of the work. */
export const halfOf = ({ signal, onProgress }: Reading, half: 0 | 1): Reading => ({
  signal,
  onProgress: (share) => onProgress((half + share) / 2),
});
