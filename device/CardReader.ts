/** A machine's reader of NFC cards, as a driver brings it. There is no driver yet: only tests have a reader. */
export interface CardReader {
  readonly isSwitchedOn: boolean;
  /** Hears the id of every card laid on the reader; returns the function that ends it. */
  listen(prompt: string | null, onCard: (id: Uint8Array) => void): () => void;
}
