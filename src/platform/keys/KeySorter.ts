/** A reader types its next key within this time; a person is slower. */
export const SAME_FRAME_MS = 100;
/** A line end this close behind a code belongs to it: nobody aims at a button so fast. */
const SAME_CODE_MS = 500;

export type KeyOutlets = {
  /** Whether a text field is waiting for keys. */
  isInField(): boolean;
  /** Puts text where the cursor of that field is. */
  type(text: string): void;
  /** Offers a key that no field is waiting for; true when somebody has taken it. */
  take(key: string): boolean;
  badge(payload: string): void;
};

/**
 * Decides whom each key is for: the badge reader, the text field that has the focus, whoever takes the other keys
 * (the scanner, a number pad), or the button that has the focus. Characters that may begin a badge frame are held
 * back until it is clear whether they do.
 */
export class KeySorter {
  readonly #outlets: KeyOutlets;
  #prefix: string | null = null;
  #held = '';
  #lastTime = 0;
  /** Where the last key stands to a code that was typed outside of any text field. */
  #code: 'none' | 'open' | 'ended' = 'none';
  /** The focus was moved by Tab: Enter and the space bar are meant for the button that it is on. */
  #isTabbed = false;

  constructor(outlets: KeyOutlets) {
    this.#outlets = outlets;
  }

  get isHolding(): boolean {
    return this.#held !== '';
  }

  /** What badge frames begin with, in capitals; null while there is no reader. */
  expect(prefix: string | null): void {
    this.giveBack();
    this.#prefix = prefix;
  }

  /** True when the key goes no further. */
  press(key: string, time: number): boolean {
    const pause = time - this.#lastTime;
    this.#lastTime = time;
    if (pause > SAME_FRAME_MS) this.giveBack();
    if (key === 'Enter') return this.#endLine(pause);
    if (key.length === 1) return this.#hold(key) || this.#pass(key, pause);

    this.giveBack();
    this.#code = 'none';
    if (key === 'Tab') this.#isTabbed = true;
    return key !== 'Tab' && !this.#outlets.isInField() && this.#outlets.take(key);
  }

  /** What was held back is no badge: it goes where it would have gone. */
  giveBack(): void {
    const text = this.#held;
    this.#held = '';
    this.#release(text);
  }

  /** A finger or the mouse has moved the focus. */
  touch(): void {
    this.#isTabbed = false;
  }

  #mayBeFrame(text: string): boolean {
    if (!this.#prefix) return false;
    const length = Math.min(text.length, this.#prefix.length);
    return text.slice(0, length).toUpperCase() === this.#prefix.slice(0, length);
  }

  #hold(key: string): boolean {
    const text = this.#held + key;
    let start = 0;
    while (start < text.length && !this.#mayBeFrame(text.slice(start))) start++;
    this.#held = text.slice(start);
    this.#release(text.slice(0, this.isHolding ? start : -1));
    return this.isHolding;
  }

  #release(text: string): void {
    if (text && this.#outlets.isInField()) this.#outlets.type(text);
    else for (const character of text) this.#pass(character, 0);
  }

  #pass(character: string, pause: number): boolean {
    if (this.#outlets.isInField()) {
      this.#code = 'none';
      return false;
    }
    const isInCode = this.#code === 'open' && pause <= SAME_FRAME_MS;
    if (character === ' ' && !isInCode) return !this.#isTabbed && this.#outlets.take(character);
    this.#code = 'open';
    this.#isTabbed = false;
    return this.#outlets.take(character) || character === ' ';
  }

  #endLine(pause: number): boolean {
    const payload = this.#held.slice(this.#prefix?.length);
    if (payload) {
      this.#held = '';
      this.#code = 'ended';
      this.#outlets.badge(payload);
      return true;
    }
    this.giveBack();
    const isInField = this.#outlets.isInField();
    if (this.#code !== 'none' && pause <= (this.#code === 'open' ? SAME_CODE_MS : SAME_FRAME_MS)) {
      if (this.#code === 'open' && !isInField) this.#outlets.take('Enter');
      this.#code = 'ended';
      return true;
    }
    if (isInField || this.#isTabbed || !this.#outlets.take('Enter')) return false;
    this.#code = 'ended';
    return true;
  }
}
