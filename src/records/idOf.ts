/** The id that an element or a link of a document means, by itself or as a record; null when it means none. */
export function idOf(value: unknown): string | number | null {
  if (typeof value === 'string' || typeof value === 'number') return value;
  return value ? idOf((value as { readonly id?: unknown }).id) : null;
}
