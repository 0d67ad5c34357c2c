/** The machine's address alone, whatever was typed or copied around it. */
export function stripAndNormalizeHost(text: unknown): string {
  if (typeof text !== 'string') return '';
  return text
    .trim()
    .replace(/^https?:\/\//i, '')
    .replace(/\/.*$/s, '')
    .replace(/^([^:]*):\d+$/, '$1');
}
