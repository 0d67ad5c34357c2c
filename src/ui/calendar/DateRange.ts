/** Both ends belong to it. */
export type DateRange = { readonly startDate: Date; readonly endDate: Date };
