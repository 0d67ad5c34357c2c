/*
 * Rounds an amount to the step of a given currency: 12.33 becomes 12.35 for 'CHF'.
 */
import { pasPourDevise } from './pasPourDevise';
import { roundToStep } from './roundToStep';

export function arrondiPourDevise(montant: number, code?: string | null): number {
  return roundToStep(montant, pasPourDevise(code));
}
