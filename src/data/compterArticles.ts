import { exactAmount } from './money/roundToStep';

/** How many articles a ticket holds: what is weighed counts as whole pieces, what was taken back not at all. */
export function compterArticles(
  lignes: readonly { readonly quantite?: number | null }[] | null | undefined,
): number {
  return (lignes ?? []).reduce(
    (sum, { quantite }) => sum + Math.max(0, Math.ceil(exactAmount(quantite ?? 0))),
    0,
  );
}
