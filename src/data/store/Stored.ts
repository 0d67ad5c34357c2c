import type { TypeName, Types } from '../schema/schemas';

type ScalarValue = { text: string; integer: number; decimal: number; boolean: boolean; date: Date };

type ValueOf<P> = P extends { kind: 'link'; target: infer T extends TypeName }
  ? Stored<T> | null
  : P extends { kind: 'list'; target: infer T extends TypeName }
    ? readonly Stored<T>[]
    : P extends { kind: 'textList' }
      ? readonly string[]
      : P extends { kind: infer K extends keyof ScalarValue; optional: infer O }
        ? O extends true
          ? ScalarValue[K] | null
          : ScalarValue[K]
        : never;

type Fields<N extends TypeName> = { readonly id: ValueOf<Types[N]['id']> } & {
  -readonly [P in Exclude<keyof Types[N], 'id'>]: ValueOf<Types[N][P]>;
};

/** The properties that hold one value of their own, neither a link nor a list. */
export type ScalarName<N extends TypeName> = {
  [P in keyof Types[N]]: Types[N][P] extends { kind: keyof ScalarValue } ? P : never;
}[keyof Types[N]] &
  string;

/** The properties that hold other records. */
export type ListName<N extends TypeName> = {
  [P in keyof Types[N]]: Types[N][P] extends { kind: 'list' } ? P : never;
}[keyof Types[N]] &
  string;

/**
 * A live record: it always shows what is stored now. Inside a write transaction its fields can be set;
 * a list is changed by setting a new one. After its deletion `isValid` is false and reading a field throws.
 * Each read gives an object of its own, so tell records apart by their ids and never by `===`.
 */
export type Stored<N extends TypeName> = Fields<N> & { readonly isValid: boolean };

/** The key of a record: text for every type but `TypeBouton`. */
export type IdOf<N extends TypeName> = Fields<N>['id'];

type RequiredName<N extends TypeName> = {
  [P in keyof Types[N]]: Types[N][P] extends { kind: keyof ScalarValue; optional: false } ? P : never;
}[keyof Types[N]];

/** What a new record is made of: every required value; links, lists and optional values may be left out. */
export type NewRecord<N extends TypeName> = Pick<Fields<N>, RequiredName<N> & keyof Fields<N>> &
  Partial<Fields<N>>;

/** The members to change on the record with this id. */
export type RecordChanges<N extends TypeName> = { readonly id: IdOf<N> } & Partial<Fields<N>>;
