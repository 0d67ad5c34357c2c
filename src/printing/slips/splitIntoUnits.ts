/** Nobody makes more of a dish slip by slip: another register may tell any number. */
const MOST = 999;

/** One entry for each piece. What is less than a piece is one too, or nobody would prepare it. */
export function splitIntoUnits<I extends { readonly quantity: number }>(item: I): I[] {
  const { quantity } = item;
  if (quantity > MOST) return [item];
  const pieces = quantity > 0 ? Math.max(1, Math.round(quantity)) : 0;
  if (pieces !== quantity) console.warn(`[ProductionPrint] ${quantity} imprimé en ${pieces} unités:`, item);
  return Array.from({ length: pieces }, () => ({ ...item, quantity: 1 }));
}
