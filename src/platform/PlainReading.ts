import type { SqlValue } from './DatabaseFile';

/** A record as JSON can hold it. */
export type PlainRecord = Readonly<Record<string, unknown>>;

/** How rows are read as plain records, from the page's copy of the database or from the file. */
export type PlainReading = {
  /** What follows FROM comes after it. */
  readonly select: string;
  /** What each value of a row becomes, and its name. "json" is a list written as JSON. */
  readonly columns: readonly (readonly [name: string, kind: 'plain' | 'boolean' | 'date' | 'json'])[];
};

export function plainRecord({ columns }: PlainReading, row: readonly SqlValue[]): PlainRecord {
  const record: Record<string, unknown> = {};
  for (const [place, [name, kind]] of columns.entries()) record[name] = plainValue(kind, row[place]!);
  return record;
}

function plainValue(kind: PlainReading['columns'][number][1], value: SqlValue): unknown {
  if (value === null) return null;
  if (kind === 'boolean') return value === 1;
  if (kind === 'date') return new Date(value as number).toISOString();
  return kind === 'json' ? JSON.parse(value as string) : value;
}
