const NOTES = [20, 50, 100, 200];

/** What a guest is likely to hand over for this much: the next round amounts, then the notes. At most five. */
export function quickAmounts(reste: number): number[] {
  const rounded = [1, 5, 10].map((step) => Math.ceil(reste / step) * step);
  return [...new Set([...rounded, ...NOTES])].filter((amount) => amount > reste).slice(0, 5);
}
