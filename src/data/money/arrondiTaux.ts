/** Two decimals, or four significant digits for weak currencies, whose rate would otherwise vanish. */
export function arrondiTaux(taux: number): number {
  return taux >= 0.1 ? Math.round(taux * 100) / 100 : Number(taux.toPrecision(4));
}
