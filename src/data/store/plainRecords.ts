import type { SqlValue } from '../../platform/DatabaseFile';
import type { Property } from '../schema/properties';
import type { Schema } from '../schema/schemas';
import { listTable } from './tables';

/** A record as JSON can hold it: ids in place of the records that it leads to, dates as ISO text. */
export type PlainRecord = Readonly<Record<string, unknown>>;

/** How the plain records of a type are read, from the copy in memory or from the database file. */
export type PlainReading = {
  /** What follows FROM comes after it. */
  readonly select: string;
  readonly columns: readonly (readonly [name: string, kind: Property['kind']])[];
};

export function plainReading({ name: type, properties }: Schema): PlainReading {
  const columns = Object.entries(properties);
  const values = columns.map(([name, property]) => {
    const own = `"${type}"."${name}"`;
    const list = `"${listTable(type, name)}" AS "list"`;
    const owned = `WHERE "list"."owner" = "${type}"."_n" ORDER BY "list"."position"`;
    switch (property.kind) {
      case 'link':
        return `(SELECT "linked"."id" FROM "${property.target}" AS "linked" WHERE "linked"."_n" = ${own})`;
      case 'list':
        return `(SELECT json_group_array("id") FROM (SELECT "element"."id" FROM ${list}
          JOIN "${property.target}" AS "element" ON "element"."_n" = "list"."element" ${owned}))`;
      case 'textList':
        return `(SELECT json_group_array("element") FROM (SELECT "list"."element" FROM ${list} ${owned}))`;
      default:
        return own;
    }
  });
  return {
    select: `SELECT ${values.join(', ')} FROM "${type}"`,
    columns: columns.map(([name, { kind }]) => [name, kind] as const),
  };
}

export function plainRecord({ columns }: PlainReading, row: readonly SqlValue[]): PlainRecord {
  return Object.fromEntries(columns.map(([name, kind], place) => [name, plainValue(kind, row[place]!)]));
}

function plainValue(kind: Property['kind'], value: SqlValue): unknown {
  if (value === null) return null;
  switch (kind) {
    case 'boolean':
      return value === 1;
    case 'date':
      return new Date(value as number).toISOString();
    case 'list':
    case 'textList':
      return value === '[]' ? [] : JSON.parse(value as string);
    default:
      return value;
  }
}
