/** What binary fractions leave over where nothing should be left. */
const NOISE = 1e-9;

/** Adds up the parts of each rate and leaves out those of 0; the rates keep the order in which they first occur. */
export function parTaux(
  parts: readonly { readonly taux: number; readonly ttc: number }[],
): { taux: number; ttc: number }[] {
  const sums = new Map<number, number>();
  for (const { taux, ttc } of parts) if (Math.abs(ttc) > NOISE) sums.set(taux, (sums.get(taux) ?? 0) + ttc);
  return [...sums].map(([taux, ttc]) => ({ taux, ttc }));
}
