import { SAME_FRAME_MS } from './KeySorter';

/** Who types a code by hand, from a label that can't be read, may look up between two digits. */
const LONGEST_PAUSE_MS = 3000;

/** Puts the keys of a barcode scanner together to whole codes. */
export class CodeCollector {
  readonly #onCode: (code: string) => void;
  #code = '';
  #lastTime = 0;
  #wasCovered = false;

  constructor(onCode: (code: string) => void) {
    this.#onCode = onCode;
  }

  /** True when the key belongs to a code. Under a dialog only a scanner means one, not somebody who types. */
  collect(key: string, time: number, isCovered: boolean): boolean {
    const pause = time - this.#lastTime;
    this.#lastTime = time;
    // What was typed under a dialog begins no code after it, either: it may have been a PIN.
    if (pause > (isCovered || this.#wasCovered ? SAME_FRAME_MS : LONGEST_PAUSE_MS)) this.#code = '';
    this.#wasCovered = isCovered;
    if (key === 'Enter') {
      const code = this.#code.trim();
      this.#code = '';
      if (code) this.#onCode(code);
      return code !== '';
    }
    if (key.length !== 1 || (key === ' ' && !this.#code)) return false;
    this.#code += key;
    return true;
  }
}
