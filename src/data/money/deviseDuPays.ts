/** The currency that a country's registers sell in. */
export function deviseDuPays(pays: string): 'CHF' | 'EUR' {
  return pays === 'FR' ? 'EUR' : 'CHF';
}
