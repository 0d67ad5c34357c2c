/*
 * Compares the tables, columns and indexes in a database with those that the schemas ask for, and
 * issues the SQL that closes the gap. What is missing is added first, then the caller's `fill`
 * moves data while old and new columns stand side by side, and leftovers go last. The same walk,
 * with a `run` that only takes note, tells whether there is a gap at all.
 */
import type { Schema } from '../schema/schemas';
import type { MemoryDatabase } from './MemoryDatabase';
import { COMMITS, columnsOf, declare, type Item, indexesOf, tablesOf } from './tables';

type Run = (sql: string) => void;
type Read = MemoryDatabase['rows'];

/**
 * Gives the database the tables, columns and indexes that these types need, then runs `fill` on the new shape,
 * and takes away at last what no longer belongs to any type.
 */
export function updateShape(read: Read, schemas: readonly Schema[], run: Run, fill: () => void): void {
  const tables = tablesOf(schemas);
  const wanted = indexesOf(schemas);
  // Must be read before the tables are created, or no database would count as new.
  const isNew = names(read, 'table').size === 0;

  const dropIndexes = (isLeftOver: (name: string) => boolean) => {
    for (const name of names(read, 'index')) if (isLeftOver(name)) run(`DROP INDEX "${name}"`);
  };

  createMissing(read, 'table', tables, run);
  if (isNew) run(`INSERT INTO "${COMMITS}" VALUES (0)`);
  for (const schema of schemas) {
    const stored = new Map(columnsIn(read, schema.name).map((column) => [column.name, declare(column)]));
    for (const column of columnsOf(schema)) {
      const before = stored.get(column.name);
      // Equal text means the same type and the same NOT NULL; a stored default isn't looked at.
      if (before === declare(column)) continue;
      if (before) {
        // SQLite lets an index follow a renamed column. "SousFamille by tvaFixe" would then cover
        // `tvaFixe_before`, and `createMissing` would take its name for the index on the new
        // column.
        dropIndexes((name) => name.startsWith(`${schema.name} by `));
        run(`ALTER TABLE "${schema.name}" RENAME COLUMN "${column.name}" TO "${column.name}_before"`);
      }
      run(`ALTER TABLE "${schema.name}" ADD COLUMN ${declare(column)}`);
    }
  }
  createMissing(read, 'index', wanted, run);

  fill();

  // Indexes go before columns, because SQLite refuses to drop a column that an index uses.
  dropIndexes((name) => !wanted.some((index) => index.name === name));
  for (const schema of schemas) {
    // `columnsOf` doesn't list `_n`, which would be dropped without this.
    const kept = new Set(['_n', ...columnsOf(schema).map(({ name }) => name)]);
    for (const { name } of columnsIn(read, schema.name)) {
      if (!kept.has(name)) run(`ALTER TABLE "${schema.name}" DROP COLUMN "${name}"`);
    }
  }
  for (const name of names(read, 'table')) {
    if (!tables.some((table) => table.name === name)) run(`DROP TABLE "${name}"`);
  }
}

/** Whether the database has another shape than these types need. */
export function hasOtherShape(read: Read, schemas: readonly Schema[]): boolean {
  let isOther = false;
  // Nothing is changed here: the statements are not run, and a missing table simply shows no
  // columns.
  updateShape(
    read,
    schemas,
    () => {
      isOther = true;
    },
    () => {},
  );
  return isOther;
}

function createMissing(read: Read, kind: 'table' | 'index', items: readonly Item[], run: Run): void {
  const existing = names(read, kind);
  for (const { name, sql } of items) if (!existing.has(name)) run(sql);
}

/** Those that the register made itself. */
function names(read: Read, kind: 'table' | 'index'): Set<string> {
  // SQLite's own entries, such as the automatic index of a primary key, can't be dropped and must
  // not count as leftovers.
  const sql = `SELECT "name" FROM "sqlite_schema" WHERE "type" = ? AND "name" NOT GLOB 'sqlite_*'`;
  return new Set(read(sql, [kind]).map(([name]) => name as string));
}

function columnsIn(read: Read, table: string) {
  return read(`SELECT "name", "type", "notnull" FROM pragma_table_info(?)`, [table]).map(
    ([name, type, required]) => ({
      name: name as string,
      type: type as string,
      required: required === 1,
    }),
  );
}
