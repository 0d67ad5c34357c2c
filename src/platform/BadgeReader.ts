/** A contact reader that types: a prefix, a badge's id or the token for "taken away", and a line end. */
export interface BadgeReader {
  /** Answers whether the reader is armed now. The prefix is made of capital letters and digits. */
  setEnabled(enabled: boolean, prefix: string): Promise<boolean>;
  /** Hears what each frame holds between its prefix and its line end; returns the function that ends it. */
  onFrame(listener: (payload: string) => void): () => void;
}
