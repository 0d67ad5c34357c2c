import type { Montant } from './Montant';

/** What isn't a number counts as 0. */
export function montantEnNombre(montant: Montant): number {
  return Number(montant) || 0;
}
