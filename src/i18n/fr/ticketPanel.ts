/**
 * An empty French table without a single key or text.
 */
export const ticketPanel = {} as const;
