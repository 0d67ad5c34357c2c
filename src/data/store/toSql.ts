import type { SqlValue } from '../../platform/DatabaseFile';
import type { Scalar } from '../schema/properties';

const isDate = (value: unknown): value is Date => Object.prototype.toString.call(value) === '[object Date]';

/** Half characters, zero bytes and a byte-order mark, which don't come back from SQLite as they were given. */
const UNSAFE = /^\uFEFF|[\0\uD800-\uDFFF]/;
const safeText = (text: string) =>
  UNSAFE.test(text) ? text.replace(/^[\0\uFEFF]+|\0/g, '').replace(/\p{Surrogate}/gu, '\uFFFD') : text;

/** The form in which a value is stored; undefined for one of another kind. */
const forms: Record<Scalar, (value: unknown) => SqlValue | undefined> = {
  text: (value) => (typeof value === 'string' ? safeText(value) : undefined),
  integer: (value) => (Number.isSafeInteger(value) ? (value as number) + 0 : undefined),
  decimal: (value) => (Number.isFinite(value) ? (value as number) + 0 : undefined),
  boolean: (value) => (typeof value === 'boolean' ? Number(value) : undefined),
  date: (value) => (isDate(value) && !Number.isNaN(value.getTime()) ? value.getTime() : undefined),
};

/** Refuses a value of another kind; `field` is what the message calls it. */
export function toSql(field: string, kind: Scalar, value: unknown): SqlValue {
  const stored = forms[kind](value);
  if (stored === undefined)
    throw new TypeError(`${field} takes a value of kind ${kind}, not ${nameOf(value)}`);
  return stored;
}

/** Says what it is without quoting it: it may be a secret. */
function nameOf(value: unknown): string {
  if (value === null || value === undefined) return 'a missing one';
  if (isDate(value)) return 'an invalid date';
  if (typeof value !== 'number') return `a ${typeof value}`;
  return Number.isFinite(value) ? 'a number with a fraction' : String(value);
}
