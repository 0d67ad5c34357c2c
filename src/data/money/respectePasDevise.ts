import { arrondiPourDevise } from './arrondiPourDevise';
import type { Montant } from './Montant';
import { montantEnNombre } from './montantEnNombre';

/** Whether an amount can be paid exactly in this currency. */
export function respectePasDevise(montant: Montant, code?: string | null): boolean {
  const nombre = montantEnNombre(montant);
  return Math.abs(arrondiPourDevise(nombre, code) - nombre) < 0.0001;
}
