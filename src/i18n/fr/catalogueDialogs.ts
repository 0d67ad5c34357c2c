/**
 * An empty table; its English counterpart is typed from it.
 */
export const catalogueDialogs = {} as const;
