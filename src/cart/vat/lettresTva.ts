const LETTERS = 'ABCDEFGH';

/** By which letter carts and receipts name each VAT rate, the lowest first; a ninth rate and those after it are written out. */
export function lettresTva(rates: Iterable<number>): Map<number, string> {
  const sorted = [...new Set(rates)].sort((a, b) => a - b);
  return new Map(sorted.map((taux, at) => [taux, LETTERS[at] ?? `${taux}%`]));
}
