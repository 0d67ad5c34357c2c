/**
 * An empty French table, so no text can be found in it.
 */
export const saleDialogs = {} as const;
