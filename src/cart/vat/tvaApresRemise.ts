import type { CartTotals } from '../CartTotals';

/** The VAT in what the guest pays: the lines keep theirs, whatever the discount on the whole takes off. */
export function tvaApresRemise({
  tax,
  total,
  montantRemise,
}: Pick<CartTotals, 'tax' | 'total' | 'montantRemise'>): number {
  return montantRemise > 0 ? (tax * total) / (total + montantRemise) : tax;
}
