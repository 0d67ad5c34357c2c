/** A rate with two decimals; that of a weak currency in full, or it would read as a cent or as nothing. */
export function formatTaux(taux: number): string {
  if (taux >= 0.1) return taux.toFixed(2);
  return taux.toLocaleString('en', { maximumSignificantDigits: 15, useGrouping: false });
}
