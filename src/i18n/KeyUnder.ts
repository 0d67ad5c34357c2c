import type { TextKey } from './TextKey';

type Own<K, P extends string> = K extends `${P}.${infer Name}` ? Name : never;

/** The names of the texts under a path: "title" for `sale.title` under `sale`. */
export type KeyUnder<P extends string> = Own<TextKey, P>;
