/** The VAT that an amount holds at a rate in percent. */
export function tvaIncluse(montant: number, taux: number | null | undefined): number {
  return taux && taux > 0 ? (montant * taux) / (100 + taux) : 0;
}
