import { readAmount } from '../../data/money/readAmount';

/**
 * What is typed into a field for a number with decimals: digits and one point, for which a comma stands too. Only what
 * was pasted has digits behind both: "1,200.50" is 1200.5.
 */
export function decimalText(typed: string): string {
  const text = typed.replace(/[^\d.,]/g, '');
  const pasted = /,\d+\.\d|\.\d+,\d/.test(text) ? readAmount(text) : Number.NaN;
  if (!Number.isNaN(pasted)) return String(pasted);
  const [whole = '', ...decimals] = text.replaceAll(',', '.').split('.');
  return decimals.length === 0 ? whole : `${whole}.${decimals.join('')}`;
}
