import type { fr } from './fr';

/** Every text by its full key path, as the French table holds it. */
type Table = typeof fr;
type StoredKey = keyof Table & string;

type PluralSuffix = '_zero' | '_one' | '_other';
type Family<K extends string> = K extends `${infer F}${PluralSuffix}` ? F : never;

/** A key whose text is chosen by a count, such as `articles.count` for `articles.count_one` and `_other`. */
export type PluralKey = Family<StoredKey>;

export type TextKey = StoredKey | PluralKey;

type Placeholders<S extends string> = S extends `${string}{{${infer P}}}${infer Rest}`
  ? P | Placeholders<Rest>
  : never;

type Variant<K extends string> = Extract<StoredKey, K | `${K}${PluralSuffix}`>;
type PlaceholderOf<K extends string> = K extends PluralKey
  ? Placeholders<Table[Variant<K>]> | 'count'
  : K extends StoredKey
    ? Placeholders<Table[K]>
    : never;

export type TextValue = string | number;

/** What a lookup must be given besides its key: one value for each placeholder of the text. */
export type TextArguments<K extends TextKey> = [PlaceholderOf<K>] extends [never]
  ? [values?: { readonly count?: number }]
  : [values: { readonly [P in PlaceholderOf<K>]: P extends 'count' ? number : TextValue }];

/** The same keys in another language. */
export type Translation<T> = { readonly [K in keyof T]: string };
