/** What a badge reader's prefix and its token for "taken away" are made of. */
export function isValidToken(value: unknown): value is string {
  return typeof value === 'string' && /^[A-Z0-9]+$/.test(value);
}
