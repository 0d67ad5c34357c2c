/** Terminals count in whole cents, and know the direction of a payment from its type. */
export const inCents = (amount: number): number => Math.round(Math.abs(amount) * 100);
