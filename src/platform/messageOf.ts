/** What an error says of itself, or `otherwise` when it says nothing. */
export function messageOf(error: unknown, otherwise = 'erreur inconnue'): string {
  return (error instanceof Error ? error.message : String(error ?? '')) || otherwise;
}
