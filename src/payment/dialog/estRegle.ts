import type { PaiementState } from '../../cart/paiements/paiementReducer';

/** Nothing is left to take, or to give back for a refund. */
export function estRegle({
  montantTotal,
  montantRestant,
}: Pick<PaiementState, 'montantTotal' | 'montantRestant'>): boolean {
  return montantTotal < 0 ? montantRestant === 0 : montantRestant <= 0;
}
