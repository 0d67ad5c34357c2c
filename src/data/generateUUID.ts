/** The id of a new record. It will meet those that other registers make, so no two may ever be the same. */
export const generateUUID = (): string => crypto.randomUUID();
