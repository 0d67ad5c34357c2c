/*
 * Builds the SELECT text that reads a type's records as flat rows, and says beside it which kind
 * of plain value each column holds. Both come from the same list of properties, so the value at a
 * place in a row belongs to the column at that place.
 */
import type { PlainReading } from '../../platform/PlainReading';
import type { Schema } from '../schema/schemas';
import { listTable } from './tables';

const KINDS = { boolean: 'boolean', date: 'date', list: 'json', textList: 'json' } as const;

/** Reads the records of a type with ids in place of those that they lead to. */
export function plainReading({ name: type, properties }: Pick<Schema, 'name' | 'properties'>): PlainReading {
  const columns = Object.entries(properties);
  const values = columns.map(([name, property]) => {
    const own = `"${type}"."${name}"`;
    const list = `"${listTable(type, name)}" AS "list"`;
    const owned = `WHERE "list"."owner" = "${type}"."_n" ORDER BY "list"."position"`;
    switch (property.kind) {
      case 'link':
        return `(SELECT "linked"."id" FROM "${property.target}" AS "linked" WHERE "linked"."_n" = ${own})`;
      case 'list':
        // The inner query sorts by position before the ids are gathered, so the JSON array keeps
        // the list's order; an empty list gives '[]', not null.
        return `(SELECT json_group_array("id") FROM (SELECT "element"."id" FROM ${list}
          JOIN "${property.target}" AS "element" ON "element"."_n" = "list"."element" ${owned}))`;
      case 'textList':
        return `(SELECT json_group_array("element") FROM (SELECT "list"."element" FROM ${list} ${owned}))`;
      default:
        return own;
    }
  });
  // A kind that KINDS doesn't name, such as text or link, comes out as 'plain'.
  return {
    select: `SELECT ${values.join(', ')} FROM "${type}"`,
    columns: columns.map(([name, { kind }]) => [name, KINDS[kind as keyof typeof KINDS] ?? 'plain'] as const),
  };
}
