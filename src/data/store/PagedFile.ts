import type { HeldFile } from '../../platform/DatabaseFile';
import { wait } from '../../platform/time/wait';
import { KEPT_AT_MOST } from './largeFile';
import { markJournal } from './markJournal';

/** SQLite reads and writes its file by these. */
const PAGE = 4096;
/** What is fetched for one missing page. */
const PIECE = 16 * PAGE;
/** So many of them make a run, which is fetched at once when there is reason to. */
const PIECES = 16;
const RUN = PIECES * PIECE;
/**
 * What is kept until a step of the page has ended: whoever goes through all records, again and again in another order,
 * would else wait for the same pieces each time.
 */
const KEPT_IN_A_STEP = 5 * KEPT_AT_MOST;
/** From then on a step gets whole runs. */
const MISSED_AT_MOST = 100;
/** So many parts of the file, as of each table one, somebody goes through at a time. */
const FOLLOWED_AT_MOST = 16;
/** Milliseconds between two runs that are fetched ahead: whoever sells needs the device too. */
const PAUSE = 5;

/**
 * A database file of which the page has only some pieces: what SQLite in the page takes for the bytes of its file. Pages
 * that it writes lie above the pieces, which stay as they were fetched and can be let go of at any time.
 */
export class PagedFile {
  /**
   * Longer than the file will ever be. SQLite cuts a file that a failed transaction has lengthened, and its file system
   * would fetch and copy all that is left.
   */
  readonly length: number;
  readonly #held: HeldFile;
  /** What SQLite's file system understands as a failed read. */
  readonly #failure: unknown;
  readonly #written = new Map<number, Uint8Array>();
  /** The ones used last stand last. */
  readonly #pieces = new Map<number, Uint8Array>();
  /** Pieces that were fetched alone since the page's present step began. */
  #missed = 0;
  /** The runs that somebody who goes through the file in its order needs next, and whether they were asked for. */
  readonly #next = new Map<number, boolean>();
  #waitedFor = 0;
  #tidying: ReturnType<typeof setTimeout> | undefined;
  #isClosed = false;
  #ahead: Promise<void> | undefined;

  constructor(held: HeldFile, failure: unknown) {
    this.#held = held;
    this.#failure = failure;
    this.length = held.size + 2 ** 40;
    const first = held.read(0, PAGE).slice();
    markJournal(first);
    this.#written.set(0, first);
  }

  /** So many bytes the page has stood still for. */
  get waitedFor(): number {
    return this.#waitedFor;
  }

  /** SQLite's file system keeps what this answers as the file. */
  slice(): this {
    return this;
  }

  /** Never asked for more than a page. */
  subarray(from: number, to: number): Uint8Array {
    const page = Math.floor(from / PAGE);
    const bytes = this.#written.get(page) ?? this.#stored(page);
    return bytes.subarray(from - page * PAGE, to - page * PAGE);
  }

  /** SQLite writes whole pages. */
  set(bytes: Uint8Array, at: number): void {
    const known = this.#written.get(at / PAGE);
    if (known) known.set(bytes);
    else this.#written.set(at / PAGE, bytes.slice());
  }

  /** Fetches the rest, the newest first, as far as it is kept. */
  fetchAhead(): Promise<void> {
    this.#ahead ??= this.#fetchRest();
    return this.#ahead;
  }

  async #fetchRest(): Promise<void> {
    const runs = Math.ceil(this.#held.size / RUN);
    const first = Math.max(0, runs - Math.floor(KEPT_AT_MOST / RUN));
    for (let run = runs - 1; run >= first; run--) {
      if (this.#countIn(run) === PIECES) continue;
      const bytes = await this.#held.readLater(run * RUN, this.#lengthAt(run * RUN, RUN));
      if (this.#isClosed) return;
      this.#keep(run * RUN, bytes);
      await wait(PAUSE);
    }
    // Whatever makes room later begins with the oldest.
    for (const place of [...this.#pieces.keys()].sort((a, b) => a - b)) this.#use(place);
  }

  close(): void {
    this.#isClosed = true;
    this.#pieces.clear();
    this.#written.clear();
  }

  #stored(page: number): Uint8Array {
    const at = page * PAGE;
    if (at >= this.#held.size) return new Uint8Array(PAGE);
    const place = Math.floor(at / PIECE);
    const run = Math.floor(place / PIECES);
    if (this.#next.delete(run)) this.#expect(run + 1);
    const piece = this.#use(place) ?? this.#fetch(place);
    return piece.subarray(at - place * PIECE, at - place * PIECE + PAGE);
  }

  #fetch(place: number): Uint8Array {
    const run = Math.floor(place / PIECES);
    // Whoever has needed some pieces of a run, or many anywhere, is going through all of it.
    const isAlone = this.#countIn(run) < 2 && this.#missed++ < MISSED_AT_MOST;
    if (!isAlone && this.#countIn(run - 1) === PIECES) this.#expect(run + 1);
    const [at, length] = isAlone ? [place * PIECE, PIECE] : [run * RUN, RUN];
    try {
      const bytes = this.#held.read(at, this.#lengthAt(at, length));
      this.#waitedFor += bytes.length;
      // Also where memory is short: any other error would leave SQLite with an empty page that it takes for this one.
      this.#keep(at, bytes);
      return bytes.subarray(place * PIECE - at);
    } catch (error) {
      console.error('[data] A piece of the database could not be read:', error);
      throw this.#failure;
    }
  }

  /** One step may go through many runs: only those that still lie ahead at its end are fetched. */
  #expect(run: number): void {
    if (!this.#next.has(run)) this.#next.set(run, false);
    for (const oldest of this.#next.keys()) if (this.#next.size > FOLLOWED_AT_MOST) this.#next.delete(oldest);
    this.#tidying ??= setTimeout(() => this.#tidy());
  }

  /** Between two steps: a piece that the page waits for takes longer, and comes as a text that takes long to forget. */
  async #fetchNext(run: number): Promise<void> {
    this.#next.set(run, true);
    const at = run * RUN;
    if (this.#isClosed || at >= this.#held.size || this.#countIn(run) === PIECES) return;
    try {
      const bytes = await this.#held.readLater(at, this.#lengthAt(at, RUN));
      if (!this.#isClosed) this.#keep(at, bytes);
    } catch {
      // Whoever needs it asks again, and hears why.
    }
  }

  #lengthAt(at: number, length: number): number {
    return Math.min(length, this.#held.size - at);
  }

  #countIn(run: number): number {
    let count = 0;
    for (let i = 0; i < PIECES; i++) if (this.#pieces.has(run * PIECES + i)) count++;
    return count;
  }

  #use(place: number): Uint8Array | undefined {
    const piece = this.#pieces.get(place);
    if (!piece) return undefined;
    this.#pieces.delete(place);
    this.#pieces.set(place, piece);
    return piece;
  }

  /** Each piece is a copy of its own, so that letting go of it frees its memory. */
  #keep(at: number, bytes: Uint8Array): void {
    for (let start = 0; start < bytes.length; start += PIECE) {
      const place = (at + start) / PIECE;
      if (!this.#pieces.has(place)) this.#pieces.set(place, bytes.slice(start, start + PIECE));
    }
    this.#letGo(KEPT_IN_A_STEP);
    this.#tidying ??= setTimeout(() => this.#tidy());
  }

  #tidy(): void {
    this.#tidying = undefined;
    this.#missed = 0;
    this.#letGo(KEPT_AT_MOST);
    for (const [run, isAskedFor] of this.#next) if (!isAskedFor) void this.#fetchNext(run);
  }

  #letGo(most: number): void {
    for (const place of this.#pieces.keys()) {
      if (this.#pieces.size <= most / PIECE) return;
      this.#pieces.delete(place);
    }
  }
}
