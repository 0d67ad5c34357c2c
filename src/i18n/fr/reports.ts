/**
 * An empty French table: it adds no texts to the register.
 */
export const reports = {} as const;
