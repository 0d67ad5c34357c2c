/** An amount as it comes from records, forms and files. */
export type Montant = number | string | null | undefined;
