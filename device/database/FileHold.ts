import { randomUUID } from 'node:crypto';
import { fstatSync, readSync, statSync } from 'node:fs';
import Database from 'better-sqlite3';

/**
 * Lets the database file stand still while the register writes on: nothing of the log is brought into it as long as a
 * transaction reads what was there before the log began.
 */
export class FileHold {
  /** A page that outlives the device must not take the next one's file for this one. */
  readonly name = randomUUID();
  readonly size: number;
  readonly #descriptor: number;
  readonly #reader: Database.Database;

  /** The log must be empty; throws when somebody has begun it since. */
  constructor(path: string, descriptor: number) {
    this.#descriptor = descriptor;
    // Where the register had to take the file for itself alone, waiting is of no use.
    this.#reader = new Database(path, { readonly: true, timeout: 50 });
    try {
      this.#reader.exec('BEGIN; SELECT 1 FROM "sqlite_schema"');
      if (statSync(`${path}-wal`).size > 0) throw new Error('Another program writes to the database file');
      this.size = fstatSync(descriptor).size;
    } catch (error) {
      this.end();
      throw error;
    }
  }

  read(at: number, length: number): Buffer {
    const piece = Buffer.allocUnsafeSlow(length);
    if (readSync(this.#descriptor, piece, 0, length, at) < length)
      throw new Error('The database file is shorter than it was');
    return piece;
  }

  end(): void {
    this.#reader.close();
  }
}
