/*
 * Lays out a backup as a list of parts: finished pieces of JSON text, and between them places for
 * rows and counts that the writer fills in. Joined in order they make one document, so commas,
 * line breaks and indentation are spread over neighbouring parts and have to fit together.
 * `COUNTED` serves both the places in the file and `metadataFrom`, which keeps the caller's counts
 * under the same names.
 */
import { type TypeName, types } from '../../data/schema/schemas';
import { plainReading } from '../../data/store/plainReading';
import type { DocumentPart } from '../../platform/Files';
import { EXPORT_TABLES } from '../../records/EXPORT_TABLES';
import { SALES_TABLES } from '../../records/SALES_TABLES';

/** By the name of a count, the table whose records it counts. */
const COUNTED = {
  totalArticles: 'article',
  totalTickets: 'ticket',
  totalUtilisateurs: 'utilisateur',
  totalPaiements: 'paiementticket',
  totalSessionsCaisse: 'sessioncaisse',
} as const;

export type BackupMetadata = Readonly<Record<keyof typeof COUNTED | 'totalSize', number>>;

type Content = {
  readonly head: object;
  readonly settings: object;
  readonly tables: readonly string[] | null;
  readonly includeMetadata: boolean;
};

/**
 * Moves a value one level deeper: {"a": 1} gets four spaces before "a" and two before its closing
 * brace. Line breaks inside strings are escaped by `JSON.stringify`, so the replacement touches
 * the layout alone.
 */
const written = (value: object) => JSON.stringify(value, null, 2).replaceAll('\n', '\n  ');

/** A backup as `JSON.stringify` would indent it by two, with places for the records, which no text could hold. */
export function backupDocument({ head, settings, tables, includeMetadata }: Content): DocumentPart[] {
  const members = Object.entries(head).map(([name, value]) => `\n  "${name}": ${written(value)},`);
  return [
    `{${members.join('')}\n  "data": `,
    ...dataOf(salesLast(tables ?? EXPORT_TABLES)),
    `,\n  "settings": ${written(settings)},\n  "metadata": `,
    ...(includeMetadata ? counts() : ['null']),
    '\n}',
  ];
}

/** A restore finds at once what they lead to. */
const salesLast = (tables: readonly string[]) => {
  const isSale = (table: string) => SALES_TABLES.includes(table as TypeName);
  // Filtering twice keeps the given order within both groups.
  return [...tables.filter((table) => !isSale(table)), ...tables.filter(isSale)];
};

function dataOf(tables: readonly string[]): DocumentPart[] {
  if (tables.length === 0) return ['{}'];
  const parts = tables.flatMap((table, place): DocumentPart[] => {
    const name = table.toLowerCase();
    // A name without a schema still gets its member, with an empty list, so a request for an
    // unknown table doesn't fail.
    const properties = types[table as TypeName];
    return [
      `${place === 0 ? '{' : ','}\n    ${JSON.stringify(name)}: `,
      properties ? { name, rows: plainReading({ name: table as TypeName, properties }) } : '[]',
    ];
  });
  return [...parts, '\n  }'];
}

function counts(): DocumentPart[] {
  const parts = Object.entries(COUNTED).flatMap(([name, countOf], place): DocumentPart[] => [
    `${place === 0 ? '{' : ','}\n    "${name}": `,
    { countOf },
  ]);
  return [...parts, ',\n    "totalSize": 0\n  }'];
}

/** The same counts for the caller. */
export function metadataFrom(found: Readonly<Record<string, number>>): BackupMetadata {
  // A table that wasn't counted, such as one left out of the backup, counts as 0.
  const counts = Object.entries(COUNTED).map(([name, table]) => [name, found[table] ?? 0]);
  return { ...Object.fromEntries(counts), totalSize: 0 };
}
