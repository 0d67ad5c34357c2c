import { randomUUID } from 'node:crypto';
import Database from 'better-sqlite3';
import type { FileImage } from './FileImage';

/**
 * Lets the database stand still while the register writes on: nothing newer is brought into the file, and the log isn't
 * begun anew over what belongs to it, as long as a transaction reads it.
 */
export class FileHold {
  /** A page that outlives the device must not take the next one's file for this one. */
  readonly name = randomUUID();
  readonly #reader: Database.Database;
  readonly #image: FileImage;

  constructor(path: string, imageNow: () => FileImage) {
    // Where the register had to take the file for itself alone, waiting is of no use.
    this.#reader = new Database(path, { readonly: true, timeout: 50 });
    try {
      this.#reader.exec('BEGIN; SELECT 1 FROM "sqlite_schema"');
      this.#image = imageNow();
    } catch (error) {
      this.#reader.close();
      throw error;
    }
  }

  get size(): number {
    return this.#image.size;
  }

  read(at: number, length: number): Buffer {
    return this.#image.read(at, length);
  }

  end(): void {
    this.#image.close();
    this.#reader.close();
  }
}
