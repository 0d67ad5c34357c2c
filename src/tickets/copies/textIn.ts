/**
 * Passes on a non-empty string, and gives undefined for anything else.
 */
export const textIn = (value: unknown) => (typeof value === 'string' && value ? value : undefined);
