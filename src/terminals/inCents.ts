/** Terminals count in whole cents. */
export const inCents = (amount: number): number => Math.round(amount * 100);
