import { getPasActif } from './getPasActif';
import { roundToStep } from './roundToStep';

/** Rounds to what can be paid in the active currency. */
export function arrondiDevise(montant: number): number {
  return roundToStep(montant, getPasActif());
}
