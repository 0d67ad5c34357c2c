/** Names one try of a payment in the terminal's own records. */
export function newReference(prefix: 'TKT' | 'REFUND' | 'REVERSAL' = 'TKT'): string {
  return `${prefix}-${Date.now()}-${Math.random().toString(36).slice(2, 11)}`;
}
