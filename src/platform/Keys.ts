/**
 * Gets a key as browsers name it: "7", "Enter", "Backspace". True keeps it from the button that has the focus. A
 * scanner says no to an Enter that ends no code: somebody has pressed that button.
 */
export type KeyTaker = (key: string) => boolean;

/** The keys that no text field is waiting for: typed by a scanner, or by an operator on a number pad. */
export interface Keys {
  /** Only whoever asked last is given keys; the returned function hands them back to the one before. */
  take(taker: KeyTaker): () => void;
  /**
   * Hears of each whole code that a barcode scanner types where no text field is waiting for it, also under a dialog.
   * The returned function ends it.
   */
  onCode(listener: (code: string) => void): () => void;
}
