/** How signatures write an amount, so that the noise of binary fractions makes no difference. */
export function numberText(value: number | null | undefined): string {
  return Number(value ?? 0).toFixed(4);
}
