import { getPasActif } from '../../data/money/getDeviseActive';
import { exactAmount, montantEnNombre, roundToStep } from '../../data/money/roundToStep';
import { TOUCHE_DECIMALE, TOUCHE_EFFACER, type Touche } from '../../ui/keypad/touches';

export const DISCOUNT_TYPE_PERCENT = 'percent';
export const DISCOUNT_TYPE_AMOUNT = 'amount';

export type DiscountType = typeof DISCOUNT_TYPE_PERCENT | typeof DISCOUNT_TYPE_AMOUNT;

/** The number that an entry spells so far: "12." is 12, and a lone point is 0. */
export function discountEntryValue(entry: string): number {
  return Number.parseFloat(entry) || 0;
}

/** The entry after one more key. A digit that would take off more than everything is left out. */
export function clampDiscountInput(
  current: string,
  key: Touche,
  type: DiscountType,
  baseAmount: number,
): string {
  const entry = typeof current === 'string' ? current : '';
  if (key === TOUCHE_EFFACER) return '';
  if (key === TOUCHE_DECIMALE) return entry.includes('.') ? entry : `${entry}.`;
  const next = `${entry}${key}`;
  const most = type === DISCOUNT_TYPE_PERCENT ? 100 : montantEnNombre(baseAmount);
  return discountEntryValue(next) <= most ? next : entry;
}

/**
 * What an entry takes off, and what is left to pay after rounding. What is given back to a guest has nothing to
 * take off.
 */
export function computeDiscount(
  entry: string,
  type: DiscountType,
  baseAmount: number,
  step: number = getPasActif(),
): { discountAmount: number; newTotal: number; adjustedDiscount: number } {
  const base = montantEnNombre(baseAmount);
  if (base < 0) return { discountAmount: 0, newTotal: base, adjustedDiscount: 0 };
  const value = discountEntryValue(entry);
  const discountAmount = type === DISCOUNT_TYPE_PERCENT ? exactAmount((base * value) / 100) : value;
  const newTotal = roundToStep(exactAmount(Math.max(0, base - discountAmount)), step);
  return { discountAmount, newTotal, adjustedDiscount: exactAmount(base - newTotal) };
}
