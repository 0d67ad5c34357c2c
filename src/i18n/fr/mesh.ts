/**
 * An empty table: spreading it would add no keys.
 */
export const mesh = {} as const;
