import type { Scalar } from '../data/schema/properties';

function readNumber(value: string): number {
  const number = Number.parseFloat(value);
  return Number.isNaN(number) ? 0 : number;
}

/** The value that a field of a document stands for; the store refuses what is still of another kind. */
export function readField(kind: Scalar, value: unknown): unknown {
  if (value === null) return null;
  switch (kind) {
    case 'integer':
      return typeof value === 'string' ? Math.floor(readNumber(value)) : value;
    case 'decimal':
      return typeof value === 'string' ? readNumber(value) : value;
    case 'boolean':
      return [true, 1, '1', 'true'].includes(value as boolean);
    case 'date':
      return typeof value === 'string' ? new Date(value) : value;
    default:
      return value;
  }
}
