/*
 * Gives the active currency's step, which is 0.05 while no default currency is set.
 */
import { getDeviseActive } from './getDeviseActive';

export function getPasActif(): number {
  return getDeviseActive().pas;
}
