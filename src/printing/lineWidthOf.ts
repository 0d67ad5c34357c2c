import type { Imprimante } from '../data/records';

/** No paper is wider, whatever another register or a backup says: one line for millions would stop the page. */
export const WIDEST_LINE = 255;

/** How many characters the printer's paper takes on a line. */
export function lineWidthOf(printer: Pick<Imprimante, 'largeurCaracteres'> | null | undefined): number {
  const width = printer?.largeurCaracteres ?? 0;
  return width > 0 ? Math.min(width, WIDEST_LINE) : 32;
}
