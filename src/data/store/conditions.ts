import type { TypeName, Types } from '../schema/schemas';
import type { Stored } from './Stored';

type Operator = 'isNot' | 'above' | 'atLeast' | 'below' | 'atMost' | 'oneOf' | 'contains' | 'holds' | 'both';

/** A test of a stored value that is more than "is equal to". */
export class Test<out V> {
  constructor(
    readonly operator: Operator,
    readonly operand: unknown,
  ) {}
  declare private readonly value: V;
}

/** True for a missing value too, unless `null` is what it must not be. */
export const isNot = <V>(value: V) => new Test<V>('isNot', value);
export const above = <V extends number | Date>(value: V) => new Test<V>('above', value);
export const atLeast = <V extends number | Date>(value: V) => new Test<V>('atLeast', value);
export const below = <V extends number | Date>(value: V) => new Test<V>('below', value);
export const atMost = <V extends number | Date>(value: V) => new Test<V>('atMost', value);
/** Such as `both(atLeast(morning), below(evening))`. */
export const both = <V>(first: Test<V>, second: Test<V>) => new Test<V>('both', [first, second]);
export const oneOf = <V>(values: Iterable<V>) => new Test<V>('oneOf', [...values]);
/** The text holds this piece, upper or lower case alike, accents as written. */
export const contains = (piece: string) => new Test<string>('contains', piece);
/** The list holds this text or record. */
export const holds = <V>(element: V) => new Test<readonly V[]>('holds', element);

type ConditionOn<P, V> = P extends { kind: 'list' | 'textList' }
  ? Test<V>
  : P extends { kind: 'link'; target: infer T extends TypeName }
    ? Stored<T> | null | Test<Stored<T> | null> | Conditions<T>
    : V | null | Test<V | null>;

/**
 * What records must fulfil, member by member: a plain value means "is equal to", `null` means "is missing",
 * and an object behind a link holds the conditions on the linked record, which must be there.
 */
export type Conditions<N extends TypeName> = {
  readonly [P in keyof Types[N]]?: P extends keyof Stored<N> ? ConditionOn<Types[N][P], Stored<N>[P]> : never;
};
