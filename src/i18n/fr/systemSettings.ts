/**
 * An empty French table, so it brings no keys along.
 */
export const systemSettings = {} as const;
