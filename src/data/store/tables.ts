import { indexes } from '../schema/indexes';
import type { Property, Scalar } from '../schema/properties';
import type { Schema } from '../schema/schemas';

export type Column = { readonly name: string; readonly type: string; readonly required: boolean };
export type Item = { readonly name: string; readonly sql: string };

/** Holds a number that rises with every commit to the file, each time by another step. */
export const COMMITS = '_commits';

const COLUMN_TYPES: Record<Scalar | 'link', string> = {
  text: 'TEXT',
  integer: 'INTEGER',
  decimal: 'REAL',
  boolean: 'INTEGER',
  date: 'INTEGER',
  link: 'INTEGER',
};

const isList = (property: Property) => property.kind === 'list' || property.kind === 'textList';

type IndexColumns = { readonly on: readonly string[]; readonly with?: readonly string[] };
const columnsOfIndex = ({ on, with: more = [] }: IndexColumns) => [...on, ...more];

const indexName = (table: string, columns: readonly string[]) => `${table} by ${columns.join(', ')}`;

export const listTable = (type: string, property: string) => `${type}_${property}`;

/** The columns of a type's own table. */
export function columnsOf({ properties }: Schema): Column[] {
  return Object.entries(properties).flatMap(([name, property]) =>
    property.kind === 'list' || property.kind === 'textList'
      ? []
      : [{ name, type: COLUMN_TYPES[property.kind], required: !property.optional }],
  );
}

/** The default fills a column that an older file lacks; a new record always brings its own value. */
export function declare({ name, type, required }: Column): string {
  return `"${name}" ${type}${required ? ` NOT NULL DEFAULT ${type === 'TEXT' ? "''" : 0}` : ''}`;
}

/** Every table that the file holds. `_n` is the order of creation, which the file's own row numbers lose. */
export function tablesOf(schemas: readonly Schema[]): Item[] {
  const tables = schemas.flatMap((schema) => [
    {
      name: schema.name,
      sql: `CREATE TABLE "${schema.name}" (${['"_n" INTEGER PRIMARY KEY', ...columnsOf(schema).map(declare)].join(', ')})
        STRICT`,
    },
    ...Object.entries(schema.properties)
      .filter(([, property]) => isList(property))
      .map(([property, { kind }]) => ({
        name: listTable(schema.name, property),
        sql: `CREATE TABLE "${listTable(schema.name, property)}" ("owner" INTEGER NOT NULL,
          "position" INTEGER NOT NULL, "element" ${kind === 'list' ? 'INTEGER' : 'TEXT'} NOT NULL,
          PRIMARY KEY ("owner", "position")) STRICT, WITHOUT ROWID`,
      })),
  ]);
  return [...tables, { name: COMMITS, sql: `CREATE TABLE "${COMMITS}" ("count" INTEGER NOT NULL) STRICT` }];
}

export function indexesOf(schemas: readonly Schema[]): Item[] {
  return schemas.flatMap(({ name: type, properties }) => [
    index(type, ['id'], 'UNIQUE'),
    ...(indexes[type] ?? []).map((each) => index(type, columnsOfIndex(each))),
    ...Object.entries(properties).flatMap(([name, property]) => {
      if (property.kind === 'link') return index(type, [name]);
      return isList(property) ? index(listTable(type, name), ['element']) : [];
    }),
  ]);
}

function index(table: string, columns: readonly string[], unique = ''): Item {
  const name = indexName(table, columns);
  const listed = columns.map((column) => `"${column}"`).join(', ');
  return { name, sql: `CREATE ${unique} INDEX "${name}" ON "${table}" (${listed})` };
}

/** What SQLite should know of the values in the indexes, in the form in which it notes such things itself. */
export function statisticsOf(
  schemas: readonly Schema[],
): (readonly [table: string, index: string, alike: string])[] {
  return schemas.flatMap(({ name: type }) =>
    (indexes[type] ?? []).flatMap((each) => {
      if (!each.alike) return [];
      const known = [1_000_000, ...each.alike, ...(each.isWholeOnly ? ['noskipscan'] : [])];
      return [[type, indexName(type, columnsOfIndex(each)), known.join(' ')] as const];
    }),
  );
}
