/** Shares of a dish add up to 1.00000001: the rest of such a sum is none. */
export const isSome = (quantity: number): boolean => quantity > 1e-6;

export const isSameQuantity = (a: number, b: number): boolean => !isSome(Math.abs(a - b));

export const totalQuantity = (items: readonly { readonly quantity: number }[]): number =>
  items.reduce((sum, { quantity }) => sum + quantity, 0);
