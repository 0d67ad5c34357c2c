/** Where a value stands in its document: the names and places that lead to it. */
export type JsonPath = readonly (string | number)[];

type Visitor = {
  /** Whether to walk into this object or list, rather than take it as one value. */
  readonly opens: (path: JsonPath, isList: boolean) => boolean;
  /** Whether the value matters; one that doesn't is passed over without being read. */
  readonly wants: (path: JsonPath) => boolean;
  readonly visit: (path: JsonPath, value: unknown) => void;
};

const END_OF_PLAIN = /[,\]}\s]/g;
const QUOTE = 0x22;
const OPENING = 0x7b;
const CLOSING = 0x7d;
/** What makes a bracket a brace. */
const BRACE = 0x20;
/** With the mark that some programs put before a text. */
const SPACES = ' \n\r\t\uFEFF';
/** Of a number or a word. After a power cut a file may hold nothing but zeros. */
const LONGEST_PLAIN = 1000;

/**
 * Goes through a JSON document that no text could hold, piece by piece, and hands over its values one by one, each in a
 * step of its own. Throws when it is cut off or broken.
 */
export function walkJson(next: () => string | null, visitor: Visitor): Generator<void, void> {
  return new Walk(next, visitor).run();
}

class Walk {
  #text = '';
  #at = 0;
  #isWhole = false;
  readonly #next: () => string | null;
  readonly #visitor: Visitor;

  constructor(next: () => string | null, visitor: Visitor) {
    this.#next = next;
    this.#visitor = visitor;
  }

  *run(): Generator<void, void> {
    yield* this.#value([]);
    if (this.#sign() !== '') throw broken();
  }

  *#value(path: JsonPath): Generator<void, void> {
    const { opens, wants, visit } = this.#visitor;
    const sign = this.#sign();
    if (sign === '{' && opens(path, false)) yield* this.#members('}', () => [...path, this.#name()]);
    else if (sign === '[' && opens(path, true)) yield* this.#members(']', (place) => [...path, place]);
    else {
      const text = this.#take(sign);
      if (wants(path)) visit(path, JSON.parse(text));
      yield;
    }
  }

  *#members(end: string, pathOf: (place: number) => JsonPath): Generator<void, void> {
    this.#at++;
    if (this.#sign() === end) {
      this.#at++;
      return;
    }
    for (let place = 0; ; place++) {
      yield* this.#value(pathOf(place));
      const sign = this.#sign();
      this.#at++;
      if (sign === end) return;
      if (sign !== ',') throw broken();
    }
  }

  #name(): string {
    if (this.#sign() !== '"') throw broken();
    const name = JSON.parse(this.#take('"')) as string;
    if (this.#sign() !== ':') throw broken();
    this.#at++;
    return name;
  }

  /** The next sign that isn't a space; none at the end of the document. */
  #sign(): string {
    for (;;) {
      const sign = this.#text[this.#at];
      if (sign === undefined) {
        if (!this.#more()) return '';
      } else if (SPACES.includes(sign)) this.#at++;
      else return sign;
    }
  }

  /** The text of the whole value that begins here. */
  #take(sign: string): string {
    let end = 0;
    if (sign === '"') end = this.#afterText(1);
    else if (sign === '{' || sign === '[') end = this.#afterBrackets();
    else if (sign === '') throw broken();
    else end = this.#afterPlain();
    const text = this.#text.slice(this.#at, this.#at + end);
    this.#at += end;
    return text;
  }

  /** Most of a document is passed over here, sign by sign. */
  #afterBrackets(): number {
    let depth = 0;
    for (let end = 0; ; end++) {
      const code = this.#text.charCodeAt(this.#at + end);
      if (code === QUOTE) end = this.#afterText(end + 1) - 1;
      // Brackets and braces differ in nothing else.
      else if ((code | BRACE) === OPENING) depth++;
      else if ((code | BRACE) === CLOSING) {
        depth--;
        if (depth === 0) return end + 1;
      } else if (Number.isNaN(code)) {
        if (!this.#more()) throw broken();
        end--;
      }
    }
  }

  #afterPlain(): number {
    for (;;) {
      END_OF_PLAIN.lastIndex = this.#at;
      const found = END_OF_PLAIN.exec(this.#text)?.index ?? -1;
      const length = (found === -1 ? this.#text.length : found) - this.#at;
      if (length > LONGEST_PLAIN) throw broken();
      if (found !== -1 || !this.#more()) return length;
    }
  }

  /** Where the text ends whose first sign is at this distance. */
  #afterText(from: number): number {
    for (let start = from; ; ) {
      const quote = this.#text.indexOf('"', this.#at + start) - this.#at;
      if (quote < 0) {
        start = this.#text.length - this.#at;
        if (!this.#more()) throw broken();
        continue;
      }
      let escapes = 0;
      while (this.#text[this.#at + quote - 1 - escapes] === '\\') escapes++;
      start = quote + 1;
      if (escapes % 2 === 0) return start;
    }
  }

  #more(): boolean {
    const piece = this.#isWhole ? null : this.#next();
    this.#isWhole = piece === null;
    if (piece === null) return false;
    this.#text = this.#text.slice(this.#at) + piece;
    this.#at = 0;
    return true;
  }
}

const broken = () => new SyntaxError('The document is cut off or broken');
