/**
 * An empty, read-only table: its type has no keys.
 */
export const articleEditors = {} as const;
