/**
 * The number that a typed amount begins with, `NaN` where it begins with none. A comma after digits separates the
 * decimals, unless the text has a point.
 */
export function readAmount(typed: string): number {
  const amount = Number.parseFloat(typed.includes('.') ? typed : typed.replace(/(\d),/, '$1.'));
  return Number.isFinite(amount) ? amount : Number.NaN;
}
