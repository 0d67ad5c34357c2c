/*
 * Keeps files open under numbers and hands out their bytes in pieces that can be decoded one by
 * one. `open` gives the key, `next` moves on until it answers null, and `close` must follow, since
 * the end of the text doesn't close the file.
 */
import { closeSync, readSync } from 'node:fs';
import type { Holdings } from '../Holdings';
import { openPlainFile } from './openPlainFile';

const PIECE = 4 * 1024 * 1024;

type OpenText = { readonly file: number; at: number; readonly close: () => Promise<void> };

/** Texts that a page reads piece by piece, each of them at once. */
export class OpenTexts {
  readonly #texts = new Map<number, OpenText>();
  readonly #holdings: Holdings;
  #lastKey = 0;

  constructor(holdings: Holdings) {
    this.#holdings = holdings;
  }

  open(path: string): number {
    const file = openPlainFile(path);
    const key = ++this.#lastKey;
    this.#texts.set(key, { file, at: 0, close: this.#holdings.hold(() => closeSync(file)) });
    return key;
  }

  next(key: number): Buffer | null {
    const text = this.#texts.get(key);
    if (!text) throw new Error('This text is closed');
    const piece = Buffer.allocUnsafe(PIECE);
    const length = wholeCharacters(piece, readSync(text.file, piece, 0, PIECE, text.at));
    // Advances only by what is handed out, so the bytes of a split character are read again.
    text.at += length;
    return length === 0 ? null : piece.subarray(0, length);
  }

  async close(key: number): Promise<void> {
    const text = this.#texts.get(key);
    this.#texts.delete(key);
    await text?.close();
  }
}

/** How many of these bytes make whole characters; the rest belongs to the next piece. */
function wholeCharacters(bytes: Buffer, length: number): number {
  if (length < PIECE) return length;
  // If a full piece ends with E2 82, the first two bytes of `€`, `start` goes back to E2 and both
  // wait for the next piece.
  let start = length - 1;
  while (start > length - 4 && (bytes[start]! & 0xc0) === 0x80) start--;
  return bytes[start]! >= 0xc0 ? start : length;
}
