import type { DatabaseFile, DatabasePiece, SqlValue } from '../../platform/DatabaseFile';

/** About this many characters go to the device at once. */
const PIECE_SIZE = 2_000_000;

type Target = Pick<DatabaseFile, 'write' | 'abandon'>;

/** Collects the statements of one transaction and hands them to the device, a large transaction in pieces. */
export class Outbox {
  readonly #target: Target;
  #statements = new Map<string, number>();
  #runs: [number, ...SqlValue[]][] = [];
  #size = 0;
  #begun = false;
  #sent = 0;

  constructor(target: Target) {
    this.#target = target;
  }

  get isEmpty(): boolean {
    return !this.#begun && this.#runs.length === 0;
  }

  /** About so many characters the running transaction has. */
  get size(): number {
    return this.#sent + this.#size;
  }

  add(sql: string, values: readonly SqlValue[]): void {
    let place = this.#statements.get(sql);
    if (place === undefined) {
      place = this.#statements.size;
      this.#statements.set(sql, place);
      this.#size += sql.length;
    }
    this.#runs.push([place, ...values]);
    for (const value of values) this.#size += typeof value === 'string' ? value.length + 3 : 10;
    if (this.#size >= PIECE_SIZE) this.#send(false);
  }

  /** The transaction is on the disk when this returns. */
  commit(): void {
    this.#send(true);
  }

  abandon(): void {
    if (!this.#begun) return;
    try {
      this.#target.abandon();
    } catch (error) {
      // The next transaction drops what is left of this one.
      console.error('[data] A transaction could not be abandoned:', error);
    }
  }

  #send(last: boolean): void {
    const piece: DatabasePiece = {
      first: !this.#begun,
      statements: [...this.#statements.keys()],
      runs: this.#runs,
      last,
    };
    this.#begun = true;
    this.#sent += this.#size;
    this.#statements = new Map();
    this.#runs = [];
    this.#size = 0;
    this.#target.write(piece);
    if (!last) return;
    this.#begun = false;
    this.#sent = 0;
  }
}
