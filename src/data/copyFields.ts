import { type TypeName, types } from './schema/schemas';
import type { NewRecord, ScalarName, Stored } from './store/Stored';

/** The values that a record holds itself, without its links and lists. */
export type FieldsOf<N extends TypeName> = Readonly<Pick<Stored<N>, ScalarName<N> & keyof Stored<N>>>;

/**
 * A new record that names each value of its own, also those that may be missing: who adds one to the type finds its writers.
 */
export type WholeRecord<N extends TypeName> = FieldsOf<N> & NewRecord<N>;

const names = Object.fromEntries(
  Object.entries(types).map(([type, properties]) => [
    type,
    Object.entries(properties)
      .filter(([, { kind }]) => kind !== 'link' && kind !== 'list' && kind !== 'textList')
      .map(([name]) => name),
  ]),
);

/** A copy that stays as it is when the record changes or goes. */
export function copyFields<N extends TypeName>(type: N, record: Stored<N>): FieldsOf<N> {
  const copy: Record<string, unknown> = {};
  for (const name of names[type]!) copy[name] = record[name as keyof Stored<N>];
  return copy as FieldsOf<N>;
}
