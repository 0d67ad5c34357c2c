import { existsSync, statSync } from 'node:fs';
import { constants, setPriority } from 'node:os';
import Database from 'better-sqlite3';
import type { SqlValue } from '../../src/platform/DatabaseFile';
import type { DocumentPart } from '../../src/platform/Files';
import { plainRecord } from '../../src/platform/PlainReading';

const SLICE = 256 * 1024;

/**
 * A process of its own, which prints a document. Everything in it is as it was at one moment; the register stores
 * sales meanwhile, and needn't wait.
 */
process.once('message', async ({ path, parts }: { path: string; parts: readonly DocumentPart[] }) => {
  // Whoever sells comes first.
  setPriority(constants.priority.PRIORITY_BELOW_NORMAL);
  const database = open(path);
  const counts: Record<string, number> = {};

  function* document(): Generator<string> {
    for (const part of parts) {
      if (typeof part === 'string') yield part;
      else if ('countOf' in part) yield String(counts[part.countOf] ?? 0);
      else {
        const { select, columns } = part.rows;
        let count = 0;
        for (const row of database.prepare(`${select} ORDER BY "_n"`).raw().iterate()) {
          const record = JSON.stringify(plainRecord({ select, columns }, row as SqlValue[]), null, 2);
          yield `${count++ === 0 ? '[' : ','}\n      ${record.replaceAll('\n', '\n      ')}`;
        }
        counts[part.name] = count;
        yield count === 0 ? '[]' : '\n    ]';
      }
    }
  }

  let slice = '';
  for (const text of document()) {
    slice += text;
    if (slice.length < SLICE) continue;
    await print(slice);
    slice = '';
  }
  await print(slice);
  database.close();
  process.send!(counts, () => process.disconnect());
});

/** At one moment. Were the file exchanged just then, it would be read with the log of the new one. */
function open(path: string): Database.Database {
  const { ino } = statSync(path);
  const database = new Database(path, { readonly: true });
  database.exec('BEGIN; SELECT 1 FROM "sqlite_schema"');
  if (statSync(path).ino !== ino || existsSync(`${path}-finished`))
    throw new Error('The database file has just been replaced');
  return database;
}

const print = (text: string) =>
  new Promise<void>((printed, fail) =>
    process.stdout.write(text, (error) => (error ? fail(error) : printed())),
  );
