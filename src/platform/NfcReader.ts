/** The reader of operators' cards. It reads NfcA tags, and of them nothing but their id. */
export interface NfcReader {
  isPresent(): Promise<boolean>;
  /** The machine's own switch for NFC. */
  isSwitchedOn(): Promise<boolean>;
  /** Hears of every card laid on the reader; the returned function ends it. */
  listen(onTag: (tag: NfcTag) => void): Promise<() => void>;
  /** The next card. The machine may show the prompt meanwhile; aborting ends the wait. */
  readTag(prompt: string, signal: AbortSignal): Promise<NfcTag>;
}

export type NfcTag = {
  /** The bytes of the id as capital hexadecimal digits with nothing between them, such as "04A1B2C3". */
  readonly id: string | null;
};
