/** The kinds of value that a stored property can hold. */
export type Scalar = 'text' | 'integer' | 'decimal' | 'boolean' | 'date';

/**
 * The one kind of property where `optional` can be either; the others fix it.
 */
export type ScalarProperty = { readonly kind: Scalar; readonly optional: boolean };
/** One record of another type, or none. */
export type LinkProperty = { readonly kind: 'link'; readonly target: string; readonly optional: true };
/** Records of another type, in their own order. */
export type ListProperty = { readonly kind: 'list'; readonly target: string; readonly optional: false };
export type TextListProperty = { readonly kind: 'textList'; readonly optional: false };

/**
 * `kind` tells them apart: once it is "link" or "list", the compiler knows that there is a
 * `target`.
 */
export type Property = ScalarProperty | LinkProperty | ListProperty | TextListProperty;

/**
 * Without `as const` the kind would widen to any string and no longer fit `Property`.
 */
export const text = { kind: 'text', optional: false } as const;
export const integer = { kind: 'integer', optional: false } as const;
export const decimal = { kind: 'decimal', optional: false } as const;
export const boolean = { kind: 'boolean', optional: false } as const;
export const date = { kind: 'date', optional: false } as const;
export const textList = { kind: 'textList', optional: false } as const;

/**
 * Returns a new object, so `optional(text)` leaves the shared `text` as it is. A `textList` is
 * refused by the compiler, since its kind is no `Scalar`.
 */
export function optional<K extends Scalar>(property: { readonly kind: K }) {
  return { kind: property.kind, optional: true } as const;
}

/**
 * `T` keeps the target's exact name in the type: `link('TVA')` points to "TVA", not to any string.
 */
export function link<T extends string>(target: T) {
  return { kind: 'link', target, optional: true } as const;
}

export function list<T extends string>(target: T) {
  return { kind: 'list', target, optional: false } as const;
}
