import { TOUCHE_DECIMALE, TOUCHE_EFFACER, type Touche } from '../../ui/keypad/touches';

const PRIX_MAX = 999_999.99;

/** What the entry holds before anything is typed: a price that is given back keeps its sign. */
export function emptyPrice(isNegative: boolean): string {
  return isNegative ? '-' : '';
}

export function priceAfterKey(entry: string, touche: Touche, isNegative: boolean): string {
  if (touche === TOUCHE_EFFACER) return emptyPrice(isNegative);
  if (touche === TOUCHE_DECIMALE) return entry.includes('.') ? entry : `${entry}.`;
  const next = `${entry}${touche}`;
  return next.length <= (isNegative ? 10 : 9) ? next : entry;
}

/** The price that the entry spells, or null while it is none that can be asked for. */
export function priceOf(entry: string, isNegative: boolean): number | null {
  const price = Number.parseFloat(entry);
  const amount = isNegative ? -price : price;
  return amount > 0 && amount <= PRIX_MAX ? price : null;
}
