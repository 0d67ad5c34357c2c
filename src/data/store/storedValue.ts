import type { SqlValue } from '../../platform/DatabaseFile';
import { insideOf } from './liveRecord';
import type { StoredList } from './StoredList';
import type { Column, StoredType } from './StoredType';
import { toSql } from './toSql';

/** The number of a record of this type; refuses anything else. */
export function numberOf(field: string, target: StoredType, value: unknown): number {
  const inside = insideOf(value);
  if (inside?.type !== target) throw new TypeError(`${field} takes a record of ${target.name}`);
  return inside.n;
}

function numberOfValid(field: string, target: StoredType, value: unknown): number {
  const n = numberOf(field, target, value);
  if (!insideOf(value)!.current) throw new TypeError(`${field} can't lead to a deleted record`);
  return n;
}

/** The stored form of a column's value. */
export function storedValue(type: StoredType, { name, property }: Column, value: unknown): SqlValue {
  const field = `${type.name}.${name}`;
  if (property.optional && (value === null || value === undefined)) return null;
  if (property.kind !== 'link') return toSql(field, property.kind, value);
  return numberOfValid(field, type.home.type(property.target), value);
}

/** The stored form of a list: its texts, or the numbers of its records. */
export function storedElements({ owner, name, target }: StoredList, value: unknown): readonly SqlValue[] {
  const field = `${owner.name}.${name}`;
  if (!Array.isArray(value)) throw new TypeError(`${field} takes an array`);
  return value.map((element) =>
    target ? numberOfValid(field, target, element) : toSql(field, 'text', element),
  );
}
