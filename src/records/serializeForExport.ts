import type { Property } from '../data/schema/properties';
import { type TypeName, types } from '../data/schema/schemas';
import type { PlainRecord } from '../platform/PlainReading';

/**
 * A stored record, or the data of a form shaped like one, as it leaves the register: every property of its type, ids
 * in place of the records that it leads to, dates as ISO text.
 */
export function serializeForExport(record: object, type: string): PlainRecord {
  const source = record as Readonly<Record<string, unknown>>;
  const properties: Readonly<Record<string, Property | null>> =
    types[type as TypeName] ?? Object.fromEntries(Object.keys(source).map((name) => [name, null]));
  const plain: Record<string, unknown> = {};
  for (const [name, property] of Object.entries(properties)) {
    if (name.startsWith('_')) continue;
    const value = exported(source[name], property?.kind);
    if (value !== undefined) plain[name] = value;
  }
  return plain;
}

function exported(value: unknown, kind?: Property['kind']): unknown {
  if (kind === 'list' || kind === 'textList') return Array.isArray(value) ? value.map(identified) : [];
  return kind === 'link' ? identified(value) : scalar(value);
}

const identified = (value: unknown): unknown =>
  scalar(value) ?? (value as { readonly id?: unknown } | null | undefined)?.id ?? null;

/** Undefined for what isn't a single value: it's left out. */
function scalar(value: unknown): unknown {
  if (value === null || value === undefined) return null;
  if (value instanceof Date) return value.toISOString();
  return ['string', 'number', 'boolean'].includes(typeof value) ? value : undefined;
}
