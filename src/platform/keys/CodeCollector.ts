import { SAME_FRAME_MS } from './KeySorter';

/** Who types a code by hand, from a label that can't be read, may look up between two digits. */
const LONGEST_PAUSE_MS = 3000;

type Outlets = {
  /** `typed` is how the code begins where a person has typed that: a quantity before a scan, or all of it by hand. */
  onCode(code: string, typed: string): void;
  onTyped(text: string): void;
};

/** Puts the keys of a barcode scanner together to whole codes, and tells what a person has typed between them. */
export class CodeCollector {
  readonly #outlets: Outlets;
  #code = '';
  /** So many of its first characters were told as typed. */
  #typed = 0;
  #lastTime = 0;
  #pause: ReturnType<typeof setTimeout> | undefined;

  constructor(outlets: Outlets) {
    this.#outlets = outlets;
  }

  /** True when the key belongs to a code. Under a dialog only a scanner means one, not somebody who types. */
  collect(key: string, time: number, isCovered: boolean): boolean {
    const pause = time - this.#lastTime;
    this.#lastTime = time;
    clearTimeout(this.#pause);
    if (pause > (isCovered ? SAME_FRAME_MS : LONGEST_PAUSE_MS)) this.#end();
    if (key === 'Enter') {
      const code = this.#code.trim();
      const typed = this.#code.slice(0, this.#typed);
      this.#end();
      if (code) this.#outlets.onCode(code, typed);
      return code !== '';
    }
    if (key.length !== 1 || (key === ' ' && !this.#code)) return false;
    this.#code += key;
    // A scanner's next key would have come by then.
    if (!isCovered) this.#pause = setTimeout(() => this.#tellTyped(), SAME_FRAME_MS);
    return true;
  }

  #end(): void {
    this.#code = '';
    this.#typed = 0;
  }

  #tellTyped(): void {
    const text = this.#code.slice(this.#typed);
    this.#typed = this.#code.length;
    this.#outlets.onTyped(text);
  }
}
