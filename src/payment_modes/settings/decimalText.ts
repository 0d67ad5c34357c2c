/** What is typed into a field for a number with decimals: digits and one point, for which a comma stands too. */
export function decimalText(typed: string): string {
  const [whole = '', ...decimals] = typed
    .replace(/[^\d.,]/g, '')
    .replaceAll(',', '.')
    .split('.');
  return decimals.length === 0 ? whole : `${whole}.${decimals.join('')}`;
}
