/**
 * An empty table, so it adds no French texts.
 */
export const cashSession = {} as const;
