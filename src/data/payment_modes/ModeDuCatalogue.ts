/** What tells whether two payment modes, here and in the back office, are the same. */
export type ModeDuCatalogue = {
  readonly id?: string | number | null;
  readonly type?: string | null;
  readonly devise?: string | null;
};
