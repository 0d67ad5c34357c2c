import { getNiveauxPresents } from './getNiveauxPresents';
import type { SuitesAppelees } from './SuitesAppelees';

/** The next course that waits to be called; null when none does. */
export function getNextSuiteToCall(
  lignes: readonly { readonly niveauSuite?: number | null }[],
  appelees: SuitesAppelees | null | undefined,
): number | null {
  return getNiveauxPresents(lignes).find((niveau) => niveau > 0 && !appelees?.[niveau]) ?? null;
}
