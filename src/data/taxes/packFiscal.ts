import { PACKS_FISCAUX, type PackFiscal } from '../PACKS_FISCAUX';

/** The taxes of a country; a country without its own gets the Swiss ones. */
export function packFiscal(pays: string): PackFiscal {
  return pays === 'FR' ? PACKS_FISCAUX.FR : PACKS_FISCAUX.CH;
}
