import { closeSync, fstatSync, openSync, readSync } from 'node:fs';

/** What stands before the log's pages, and before each of them. */
const LOG_HEAD = 32;
const PAGE_HEAD = 24;
const READ_AT_ONCE = 256;

/**
 * What a database file and its write-ahead log hold together. Another program that reads the file keeps the log from
 * being brought into it, and so does a full disk.
 */
export class FileImage {
  readonly size: number;
  readonly #file: number;
  #log: number | undefined;
  readonly #logHead: Buffer = Buffer.alloc(0);
  readonly #pageSize: number = 0;
  /** Where the log has the latest state of a page. */
  readonly #places = new Map<number, number>();

  /** So many pages in the log belong to finished transactions. */
  constructor(path: string, file: number, inLog: number) {
    this.#file = file;
    this.size = fstatSync(file).size;
    if (inLog <= 0) return;
    const log = openSync(`${path}-wal`, 'r');
    this.#log = log;
    this.#logHead = readLogHead(log);
    this.#pageSize = this.#logHead.readUInt32BE(8);
    const step = PAGE_HEAD + this.#pageSize;
    const some = Buffer.allocUnsafe(READ_AT_ONCE * step);
    for (let first = 0; first < inLog; first += READ_AT_ONCE) {
      const count = Math.min(READ_AT_ONCE, inLog - first);
      const at = LOG_HEAD + first * step;
      if (readSync(log, some, 0, count * step, at) < count * step)
        throw new Error('The database log is shorter than it was');
      for (let i = 0; i < count; i++)
        this.#places.set(some.readUInt32BE(i * step) - 1, at + i * step + PAGE_HEAD);
      // The last page of a transaction tells how many the database has then.
      this.size = some.readUInt32BE((count - 1) * step + 4) * this.#pageSize;
    }
  }

  /** Whole pages. */
  read(at: number, length: number): Buffer {
    const bytes = Buffer.allocUnsafeSlow(length);
    const inFile = readSync(this.#file, bytes, 0, length, at);
    if (this.#log !== undefined) {
      const isWhole = this.#layLogOver(bytes, at, inFile);
      // Whoever begins the log anew has brought all of it into the file.
      if (readLogHead(this.#log).equals(this.#logHead)) {
        if (isWhole) return bytes;
      } else {
        this.close();
        return this.read(at, length);
      }
    }
    if (inFile < length) throw new Error('The database file is shorter than it was');
    return bytes;
  }

  close(): void {
    if (this.#log !== undefined) closeSync(this.#log);
    this.#log = undefined;
  }

  /** Whether each page is there. */
  #layLogOver(bytes: Buffer, at: number, inFile: number): boolean {
    let isWhole = true;
    for (let from = 0; from < bytes.length; from += this.#pageSize) {
      const place = this.#places.get((at + from) / this.#pageSize);
      if (place === undefined) isWhole &&= from + this.#pageSize <= inFile;
      else readSync(this.#log!, bytes, from, this.#pageSize, place);
    }
    return isWhole;
  }
}

function readLogHead(log: number): Buffer {
  const head = Buffer.alloc(LOG_HEAD);
  readSync(log, head, 0, LOG_HEAD, 0);
  return head;
}
