import type { SuitesAppelees } from './SuitesAppelees';

/** The first course that hasn't been called, whether or not there is a line for it. */
export function getNextUncalledLevel(appelees: SuitesAppelees | null | undefined): number {
  let niveau = 1;
  while (appelees?.[niveau]) niveau++;
  return niveau;
}
