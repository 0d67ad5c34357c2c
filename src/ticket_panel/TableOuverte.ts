/** The open table; a table is always text. */
export type TableOuverte = { readonly number: string };
