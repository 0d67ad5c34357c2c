/**
 * An empty table from which the English one takes its type.
 */
export const peripherals = {} as const;
