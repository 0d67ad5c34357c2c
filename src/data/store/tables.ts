import { indexes } from '../schema/indexes';
import type { Property, Scalar } from '../schema/properties';
import type { Schema } from '../schema/schemas';

const COLUMN_TYPES: Record<Scalar | 'link', string> = {
  text: "TEXT NOT NULL DEFAULT ''",
  integer: 'INTEGER NOT NULL DEFAULT 0',
  decimal: 'REAL NOT NULL DEFAULT 0',
  boolean: 'INTEGER NOT NULL DEFAULT 0',
  date: 'INTEGER NOT NULL DEFAULT 0',
  link: 'INTEGER',
};

export const listTable = (type: string, property: string) => `${type}_${property}`;

/** How a column is declared; none for a list, which has a table of its own. */
export function columnType(property: Property): string | undefined {
  if (property.kind === 'list' || property.kind === 'textList') return undefined;
  const declared = COLUMN_TYPES[property.kind];
  return property.optional ? declared.split(' ')[0] : declared;
}

type Item = { readonly name: string; readonly sql: string };

/** Everything that the database file must hold for a type: its table, the tables of its lists, their indexes. */
export function declarations({ name: type, properties }: Schema): Item[] {
  const columns = Object.entries(properties).flatMap(([name, property]) => {
    const declared = columnType(property);
    return declared ? `"${name}" ${declared}` : [];
  });
  const items = [
    { name: type, sql: `CREATE TABLE "${type}" ("_n" INTEGER PRIMARY KEY, ${columns.join(', ')}) STRICT` },
    index(type, ['id'], 'UNIQUE'),
    ...(indexes[type] ?? []).map((names) => index(type, names)),
  ];
  for (const [name, property] of Object.entries(properties)) {
    if (property.kind === 'link') items.push(index(type, [name], '', `WHERE "${name}" IS NOT NULL`));
    if (property.kind !== 'list' && property.kind !== 'textList') continue;
    const table = listTable(type, name);
    const element = property.kind === 'list' ? 'INTEGER' : 'TEXT';
    items.push({
      name: table,
      sql: `CREATE TABLE "${table}" ("owner" INTEGER NOT NULL, "position" INTEGER NOT NULL,
        "element" ${element} NOT NULL, PRIMARY KEY ("owner", "position")) STRICT, WITHOUT ROWID`,
    });
    items.push(index(table, ['element']));
  }
  return items;
}

function index(table: string, columns: readonly string[], unique = '', where = ''): Item {
  const name = `${table} by ${columns.join(', ')}`;
  const listed = columns.map((column) => `"${column}"`).join(', ');
  return { name, sql: `CREATE ${unique} INDEX "${name}" ON "${table}" (${listed}) ${where}` };
}
