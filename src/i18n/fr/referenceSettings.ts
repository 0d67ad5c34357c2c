/**
 * An empty, read-only table that contributes no keys or texts.
 */
export const referenceSettings = {} as const;
