/**
 * Turns a font weight into a number: '600' gives 600, 'bold' 700, unreadable text or NaN 400;
 * undefined and null give undefined.
 */
export function fontWeightToNumeric(weight: unknown): number | undefined {
  if (weight === undefined || weight === null) return undefined;
  if (typeof weight === 'number' && !Number.isNaN(weight)) return weight;
  const text = String(weight).toLowerCase();
  if (text === 'normal') return 400;
  if (text === 'bold') return 700;
  const number = Number.parseInt(text, 10);
  return Number.isNaN(number) ? 400 : number;
}
