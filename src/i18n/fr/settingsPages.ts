/**
 * An empty French table that holds neither keys nor texts yet.
 */
export const settingsPages = {} as const;
