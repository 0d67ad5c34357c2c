/*
 * Opens the database file as a store: it refuses a file of a later version, compacts if the
 * configuration says so, loads a copy into memory and adds what the schemas declare but the file
 * lacks. Each such statement runs on the copy and is also put into the outbox.
 */
import { platform } from '../../platform/platform';
import type { Schema } from '../schema/schemas';
import { MemoryDatabase } from './MemoryDatabase';
import { Outbox } from './Outbox';
import { RegisterStore } from './RegisterStore';
import { declarations } from './tables';

export type StoreConfiguration = {
  readonly schemas: readonly Schema[];
  readonly schemaVersion: number;
  readonly shouldCompact: (total: number, used: number) => boolean;
};

export async function openObjectStore(configuration: StoreConfiguration): Promise<RegisterStore> {
  const { schemas, schemaVersion, shouldCompact } = configuration;
  const { database } = platform;
  const { total, used, version } = await database.state();
  if (version > schemaVersion) {
    throw new Error(
      `La base de données est à la version ${version}, plus récente que ce logiciel (${schemaVersion}).`,
    );
  }
  // Has to come before the read, so that the copy is made from the compacted file.
  if (shouldCompact(total, used)) await database.compact();
  const memory = await MemoryDatabase.load(await database.read());
  const existing = new Set(memory.rows('SELECT "name" FROM "sqlite_schema"').map(([name]) => name));
  // Compares names only: a table that exists under its name is left as it is.
  const missing = schemas.flatMap(declarations).filter(({ name }) => !existing.has(name));
  const outbox = new Outbox();
  const run = (sql: string) => {
    memory.run(sql);
    outbox.add(sql, []);
  };
  if (missing.length > 0) {
    memory.run('BEGIN');
    for (const { sql } of missing) run(sql);
    run(`PRAGMA user_version = ${schemaVersion}`);
    // Comes before the copy's own `COMMIT`: if it throws, the copy stays uncommitted and no store
    // is returned.
    outbox.commit();
    memory.run('COMMIT');
  }
  const store = new RegisterStore(schemas, schemaVersion);
  store.load(memory);
  return store;
}
