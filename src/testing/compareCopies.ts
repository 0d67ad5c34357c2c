import { isDeepStrictEqual } from 'node:util';
import { MemoryDatabase } from '../data/store/MemoryDatabase';
import { loadSqlite } from '../data/store/sqlite';
import type { SqlValue } from '../platform/DatabaseFile';

type Ask = (sql: string, values?: readonly SqlValue[]) => unknown;

/**
 * Beside each copy of the database that fetches pieces, has another one that was read whole. Both get every statement,
 * and a difference between their answers fails. A piece that can't be fetched is no answer.
 */
export async function compareCopies(): Promise<{ readonly answers: () => number }> {
  const sqlite = await loadSqlite();
  const wholes = new WeakMap<object, MemoryDatabase>();
  let answers = 0;

  const { loadHeld } = MemoryDatabase;
  const { renewed } = MemoryDatabase.prototype;
  type File = Parameters<typeof loadHeld>[0];
  function accompany(paged: MemoryDatabase, file: File): MemoryDatabase {
    const bytes = Uint8Array.from(file.read(0, file.size));
    bytes[18] = bytes[19] = 1;
    // A small cache makes SQLite write to its file in the middle of a transaction, and read it again and again.
    paged.run('PRAGMA cache_size = 20');
    wholes.set(paged, Reflect.construct(MemoryDatabase, [sqlite, bytes]));
    return paged;
  }
  MemoryDatabase.loadHeld = async (file) => accompany(await loadHeld(file), file);
  MemoryDatabase.prototype.renewed = function (file) {
    return accompany(renewed.call(this, file), file);
  };

  for (const name of ['run', 'row', 'rows'] as const) {
    const ask = MemoryDatabase.prototype[name] as Ask;
    const attempt = (copy: MemoryDatabase, sql: string, values?: readonly SqlValue[]) => {
      try {
        return { answer: ask.call(copy, sql, values) };
      } catch (error) {
        return { error, message: String(error) };
      }
    };
    const both: Ask = function (this: MemoryDatabase, sql, values) {
      const whole = wholes.get(this);
      if (!whole) return ask.call(this, sql, values);
      const [found, expected] = [attempt(this, sql, values), attempt(whole, sql, values)];
      const isMissing = found.message?.includes('disk I/O error');
      const isSame = found.error
        ? isMissing || found.message === expected.message
        : isDeepStrictEqual(found.answer, expected.answer);
      if (!isSame)
        throw new Error(
          `The copies differ: ${sql} ${JSON.stringify([values, found, expected]).slice(0, 2000)}`,
        );
      if (found.error) throw found.error;
      answers++;
      return found.answer;
    };
    Object.assign(MemoryDatabase.prototype, { [name]: both });
  }
  const { close } = MemoryDatabase.prototype;
  MemoryDatabase.prototype.close = function () {
    wholes.get(this)?.close();
    close.call(this);
  };
  return { answers: () => answers };
}
