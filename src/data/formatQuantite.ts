/** A quantity as screens and prints write it: "3", "1.5", "0.33". */
export function formatQuantite(quantite: number | null | undefined): string {
  return String(Math.round((quantite ?? 0) * 100) / 100);
}
