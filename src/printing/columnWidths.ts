/** How many characters each column takes of a line; what rounding leaves goes to the last one. */
export function columnWidths(percents: readonly number[], width: number): number[] {
  const widths = percents.map((percent) => Math.max(1, Math.round((percent / 100) * width)));
  const total = widths.reduce((sum, own) => sum + own, 0);
  return widths.map((own, at) => (at === widths.length - 1 ? own + width - total : own));
}
