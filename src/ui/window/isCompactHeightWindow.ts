/*
 * Compares the window's shorter side with a threshold, whichever order the sides come in.
 */
import { SEUIL_TABLETTE } from './windowOf';

export function isCompactHeightWindow(
  oneSide: number,
  otherSide: number,
  threshold = SEUIL_TABLETTE,
): boolean {
  return Math.min(oneSide, otherSide) < threshold;
}
