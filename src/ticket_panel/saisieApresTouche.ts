import type { TouchePave } from './NumericPad';

/** What stands on the keypad after a key. */
export function saisieApresTouche(saisie: string, touche: TouchePave): string {
  if (touche === 'C') return '';
  return touche === 'X' ? saisie.slice(0, -1) : saisie + touche;
}
