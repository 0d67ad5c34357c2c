/** Takes off what binary fractions add to a sum or product: 1.10 + 2.20 is 3.30, not 3.3000000000000003. */
export function exactAmount(montant: number): number {
  return Math.round(montant * 1e8) / 1e8;
}
