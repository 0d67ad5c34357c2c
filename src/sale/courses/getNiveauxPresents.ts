/** The courses of these lines, the first one first. */
export function getNiveauxPresents(lignes: readonly { readonly niveauSuite?: number | null }[]): number[] {
  return [...new Set(lignes.map(({ niveauSuite }) => niveauSuite ?? 0))].sort((a, b) => a - b);
}
