/** A card receipt as it is stored: some terminals don't write theirs as a text. */
export function receiptText(receipt: unknown): string | null {
  if (!receipt) return null;
  return typeof receipt === 'string' ? receipt : JSON.stringify(receipt);
}
